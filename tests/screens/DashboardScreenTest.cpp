/*
 * Checks what the home screen offers and where it leads, from the lists of banners and modes up to
 * the boxes with gifts and videos. Many tests set level, schedules and events first and then
 * either ask the lists directly or open the screen and look at its parts. Time passes in two ways:
 * steps let the screen run, and a new network timestamp jumps over hours or days, after which a
 * few steps let the screen notice. Two fixtures start the game with changed content, and the last
 * test kills whole game processes to see that rewards arrive exactly once.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <vector>

#include "clans/ClanQuestsManager.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/AdsStandIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/PageView.h"
#include "localization/LocalizationManager.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/dashboard/DashboardMode.h"
#include "screens/dashboard/DashboardNews.h"
#include "screens/dashboard/OfferBox.h"
#include "screens/settings/SocialMediaLinksPopup.h"
#include "shop/ads/VideoAdManager.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/purchases/IAPManager.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/OpenRaids.h"
#include "support/Schedules.h"
#include "support/TemporaryFolder.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/PanelsManager.h"
#include "ui/purchases/ShopOfferItemView.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// Players who see the home screen have beaten the first boss.
class DashboardScreenTest : public LobbyTest {
protected:
    // Steps until the season of clan quests is known. Otherwise the lists of modes would depend on
    // how soon the server answers.
    DashboardScreenTest() {
        Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
        const ClanQuestsManager& quests = *GameManager::Instance()->ClanQuestsManager();
        Engine::StepWhile(app, [&] { return !quests.ActiveHeader(); });  // they have a button, too
    }

    // Goes by way of the world map, so the dashboard is entered anew and takes up what a test has
    // just set, even if it was open before.
    void Open() {
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        Manager().GoTo(GameStateId::Dashboard);
        Step(0.5f);
    }
    // On some days of a week, another raid is open.
    static void OpenTreasureRaid() {
        // Closes the four other raids and opens this one, so the result is the same on all days of
        // the week.
        for (const char* raid : {"tower", "unit", "spell", "equipment"}) SetOpen(raid, false);
        SetOpen("generic", true);
    }
    static const Engine::SceneObject& Screen() { return Shown<DashboardGameStateController>()->Object(); }
    // Asks the list itself, which is made anew on each call. No screen has to be open, and a
    // change in the save counts at once.
    static bool HasFeature(std::string_view title) {
        return std::ranges::any_of(ListDashboardFeatures(),
                                   [&](const DashboardFeature& feature) { return feature.title.textKey == title; });
    }
};

TEST_F(DashboardScreenTest, BannersTellWhatIsNewForThePlayer) {
    SetSchedules({}, {});
    // The level comes from the game's data, so the cases for the raid banner move along if the
    // raids open at another level.
    const std::int32_t raids = GameManager::Instance()->LibraryManager()->RaidsData().GetRequiredAvatarLevel(
        RaidDifficulty::Easy, RaidTier::Specific);
    // The rows stand at both sides of each limit. The tutorial banner is there at 5 and gone at 6.
    // The raid banner lasts ten levels: if raids were 12, it would show from 12 to 21, but not at
    // 11 or 22.
    const struct {
        std::int32_t level;
        const char* title;
        bool isShown;
    } cases[] = {
        {1, "UI_DASHBOARD_TUTORIAL_TITLE", true},      {1, "UI_DASHBOARD_LOGIN_TITLE", true},
        {5, "UI_DASHBOARD_TUTORIAL_TITLE", true},      {6, "UI_DASHBOARD_TUTORIAL_TITLE", false},
        {raids - 1, "UI_DASHBOARD_RAID_TITLE", false}, {raids, "UI_DASHBOARD_RAID_TITLE", true},
        {raids + 9, "UI_DASHBOARD_RAID_TITLE", true},  {raids + 10, "UI_DASHBOARD_RAID_TITLE", false},
        {6, "UI_DASHBOARD_OFFERS_TITLE", false},       {6, "UI_DASHBOARD_OFFERWALL_TITLE", false},
        {6, "UI_DASHBOARD_WALLET_TITLE", false},
    };
    for (const auto& each : cases) {
        Save().SetAvatarLevel(each.level);
        EXPECT_EQ(HasFeature(each.title), each.isShown) << each.title << " at level " << each.level;
    }
    // The level is still 6 from the last row, so the received incentive is the one thing that
    // changes before the banner goes.
    EXPECT_TRUE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
    Save().GetPlayerTracker().SetLoginIncentiveReceived(true);
    EXPECT_FALSE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
    // The offer is scheduled only after IsSold has become true for it, so the check below doesn't
    // race with the shop's start.
    Engine::StepWhile(app, [] { return !IAPManager::IsSold("offer_anniversary_1"); });
    SetSchedules({"qarn_anniv_2021_1"}, {});
    EXPECT_TRUE(HasFeature("UI_DASHBOARD_OFFERS_TITLE"));
}

TEST_F(DashboardScreenTest, ModesHaveButtonsAlsoBeforeThePlayersLevelOpensThem) {
    OpenTreasureRaid();
    // The numbers are days from now: the first event began yesterday and ends in two days, the
    // second begins tomorrow. With three numbers the event ended a day ago and is followed by one
    // more day, in which its mode still counts as open.
    const std::optional<TestEvent> none, runs{{-1, 2}}, comes{{1, 3}}, sellsShards{{-3, -1, 1}};
    constexpr std::int32_t High = 40;
    // The order of the names counts, as whole lists are compared. No row has more than four: with
    // clan quests and both events, SpecificRaids gives way.
    const struct {
        std::int32_t level;
        std::optional<TestEvent> invasion, assault;
        std::vector<std::string> modes;  // in brackets if they aren't open
    } cases[] = {
        {1, none, none, {"(Raids)", "(SpecificRaids)"}},
        {2, runs, none, {"(Invasion)", "(Raids)", "(SpecificRaids)"}},
        {3, runs, runs, {"ClanQuests", "(Invasion)", "(Assault)", "(Raids)"}},
        {High, none, none, {"ClanQuests", "Raids", "SpecificRaids"}},
        {High, runs, comes, {"ClanQuests", "Invasion", "(Assault)", "Raids"}},
        {High, comes, sellsShards, {"ClanQuests", "(Invasion)", "Assault", "Raids"}},
    };
    for (const auto& each : cases) {
        Save().SetAvatarLevel(each.level);
        SetEvents(each.invasion, each.assault);
        std::vector<std::string> modes;
        for (const DashboardMode& mode : ListDashboardModes()) {
            // In a pause SpecificRaids isn't open, but no level is missing either. It gets no
            // brackets then, so brackets in the table always mean that the mode is closed for
            // another reason.
            const bool isPause = mode.name == "SpecificRaids" && mode.requiredLevel == 0;  // between two raids
            modes.push_back(mode.isOpen || isPause ? mode.name : "(" + mode.name + ")");
        }
        EXPECT_EQ(modes, each.modes) << "at level " << each.level;
    }
    EXPECT_EQ(GetInvasionMode()->background, "ui/menu_board_slime") << "not the one in its record";
}

TEST_F(DashboardScreenTest, EventsBeginAndEndWhileThePlayerLooks) {
    Save().SetAvatarLevel(40);
    // One event ends and the other begins in half a day, so a jump of 0.6 days passes both moments
    // at once.
    SetEvents({{-1, 0.5}}, {{0.5, 2}});
    Open();
    EXPECT_TRUE(Screen().FindPart("Invasion"));
    // The assault has its button before it begins, but the part with the day stays hidden until
    // then.
    EXPECT_FALSE(Screen().Part("Assault").Part("Day").IsActiveSelf());
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(0.6));
    // The screen isn't opened again. It has to notice the new time by itself within these steps.
    Step(2);
    EXPECT_FALSE(Screen().FindPart("Invasion"));
    EXPECT_TRUE(Screen().Part("Assault").Part("Day").IsActiveSelf());
}

TEST_F(DashboardScreenTest, AnEventThatIsStillLockedEndsToo) {
    // The level stays at 9 from beginning to end, so the button can only vanish because the event
    // is over.
    Save().SetAvatarLevel(9);
    SetEvents({}, {{-1, 0.5}});
    Open();
    EXPECT_TRUE(Screen().FindPart("Assault"));
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(0.6));
    Step(2);
    EXPECT_FALSE(Screen().FindPart("Assault"));
}

TEST_F(DashboardScreenTest, ASeasonOfClanQuestsAppearsAsSoonAsTheServerHasToldIt) {
    Save().SetAvatarLevel(12);
    ClanQuestsManager& quests = *GameManager::Instance()->ClanQuestsManager();
    Engine::StepWhile(app, [&] { return !quests.ActiveHeader(); });
    // Forgets the season before the screen opens, so the screen has to begin without the button.
    quests.Reset();
    Open();
    EXPECT_FALSE(Screen().FindPart("ClanQuests"));
    quests.TryPollClanQuests();
    // The button must be there as soon as the manager has the header: no further step comes
    // between this loop and the check.
    Engine::StepWhile(app, [&] { return !quests.ActiveHeader(); });
    EXPECT_TRUE(Screen().FindPart("ClanQuests"));
}

TEST_F(DashboardScreenTest, WhatIsLeftOfAnAssaultSaysThatItIsOver) {
    Save().SetAvatarLevel(40);
    SetEvents({}, {{-3, -1, 1}});
    Open();
    EXPECT_EQ(Screen().Part("Assault").Part<Engine::Label>("Number").Text(), "Assault over");
}

TEST_F(DashboardScreenTest, EachButtonAndBannerLeadsSomewhereAndBackHome) {
    OpenTreasureRaid();
    WinFirstBattle();
    Save().SetAvatarLevel(40);
    SetSchedules({}, {"firewood"});
    SetEvents({{-1, 2}}, {{-1, 2}});
    Manager().BackUpToState(GameStateId::Dashboard);
    Step(1);
    // Each round has to begin at home, so this checks both the screen that was reached and the
    // return. Going back once must be enough.
    const auto comesHomeFrom = [this](GameStateId screen) {
        Step(1.5f);
        EXPECT_EQ(Manager().CurrentGameState().StateId(), screen);
        Manager().Back();
        Step(1.5f);
        EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Dashboard);
    };
    // One row has to spell out std::pair, because the type of the whole list is deduced from it.
    // The others are braces that take this type.
    for (const auto& [name, screen] : {std::pair{"Campaign", GameStateId::Campaigns},
                                       {"ClanQuests", GameStateId::Clans},  // the player has no clan yet
                                       {"Invasion", GameStateId::Invasion},
                                       {"Assault", GameStateId::Assault},
                                       {"Raids", GameStateId::Raid},
                                       {"Offer", GameStateId::Shop}}) {
        ASSERT_TRUE(Tap(Screen(), name)) << name;
        comesHomeFrom(screen);
    }
    int screens = 0;
    // Goes through all states and skips those without a button, so a new button is tested without
    // a change here except for the count.
    for (const GameStateId screen : Engine::Enum::Values<GameStateId>()) {
        const Engine::SceneObject* button = PanelsManager::Instance()->BottomButtonsPanel().ButtonOf(screen);
        if (!button) continue;
        ++screens;
        button->GetInChildren<Engine::Button>(Engine::Search::All)->Tap();
        comesHomeFrom(screen);
    }
    // Without this count, the loop would also pass if it had found no buttons at all.
    EXPECT_EQ(screens, 8);
    // Banners lead to different places, so it is enough that the player has left home.
    // BackUpToState then returns from there, however many screens lie between.
    for (const DashboardFeature& feature : ListDashboardFeatures()) {
        if (!feature.navigate) continue;
        feature.navigate();
        Step(2);
        EXPECT_NE(Manager().CurrentGameState().StateId(), GameStateId::Dashboard) << feature.title.textKey;
        Manager().BackUpToState(GameStateId::Dashboard);
        Step(2);
    }
}

TEST_F(DashboardScreenTest, ABossLeavesItsLandmarkBeforeThePlayerIsBackOnTheMap) {
    // One star on this map node is written straight into the save, and the dashboard is entered
    // without a visit to the map after it. The landmark must come from the progress alone.
    Save()
        .GetCampaignModeProgress()
        .GetOrCreateCampaignProgress("meadow_normal")
        .worldProgress.GetOrCreateMapNodeProgress(4)
        .SetStarsEarned(1);
    Manager().GoTo(GameStateId::Dashboard);
    Step(0.5f);
    EXPECT_TRUE(Screen().Part("Landmark").IsActive());
}

TEST_F(DashboardScreenTest, BannersTakeTurns) {
    Open();
    auto& features = Screen().Part<DashboardFeatures>("Features");
    const auto& pages = Screen().Part<Engine::PageView>("Features");
    const DashboardFeature banner{.picture = "banners/raid", .title = {"UI_YES"}};
    // A single banner has nothing to take turns with, so it must still be on page 0 after a long
    // time.
    features.Rebuild({banner});
    Step(20);
    EXPECT_EQ(pages.Page(), 0);
    features.Rebuild({banner, banner});
    std::vector<int> shown;
    // Looks every 8 steps of time, and each time the other page must be there. The last page is
    // followed by the first: 1, 0, 1, 0.
    for (int i = 0; i < 4; ++i) {
        Step(8);
        shown.push_back(pages.Page());
    }
    EXPECT_THAT(shown, testing::ElementsAre(1, 0, 1, 0));
}

TEST_F(DashboardScreenTest, BannersWaitForWhoDragsThem) {
    Open();
    auto& features = Screen().Part<DashboardFeatures>("Features");
    auto& pages = Screen().Part<Engine::PageView>("Features");
    const DashboardFeature banner{.picture = "banners/raid", .title = {"UI_YES"}};
    features.Rebuild({banner, banner, banner});
    Step(9);
    EXPECT_EQ(pages.Page(), 1);
    // Plays a drag: the player takes hold of page 1 and ends up on page 0.
    pages.DragBegan();
    pages.GoTo(0);
    // After a drag the pages rest longer than usual: nothing moves for 29, and 2 later the next
    // turn has come. It leads to page 2, because banner 1 has had its turn already; counting on
    // from page 0 would lead to 1.
    Step(29);
    EXPECT_EQ(pages.Page(), 0);
    Step(2);
    EXPECT_EQ(pages.Page(), 2) << "each banner has its turn, wherever the player was";
}

TEST_F(DashboardScreenTest, NewsComeInThePlayersLanguage) {
    DashboardNews news;
    // The title exists in two languages and the subtitle in one, so the test sees both a
    // translation and the fallback to English.
    news.Load(ParseJson(R"({"IsActive": true, "FeatureImage": "banners/news_cards",
        "Titles": {"English": "News", "German": "Neues"}, "Subtitles": {"English": "Read"},
        "Urls": {"English": "https://example.org"}})"));
    Save().SetAvatarLevel(20);
    // The news come last in the list. The lambda returns a copy, so the banner outlives the list
    // it was taken from.
    const auto last = [&] { return ListDashboardFeatures(&news).back(); };
    // Translates at the moment of the call, so the same banner gives another text after the
    // language has changed.
    const auto textOf = [](const Brimwick::LocTextConfig& text) {
        return LocalizationManager::Instance().Translate(text.textKey, text.textArgs).text;
    };
    EXPECT_EQ(textOf(last().title), "News");
    EXPECT_TRUE(last().navigate);
    LocalizationManager::Instance().SetLanguage(GameLanguage::German);
    EXPECT_EQ(textOf(last().title), "Neues");
    EXPECT_EQ(textOf(last().subtitle), "Read") << "what isn't translated is there in English";
    // Inactive news are left out, so another banner is now the last one.
    news.isActive = false;
    EXPECT_NE(last().picture, "banners/news_cards");
}

TEST_F(DashboardScreenTest, AVideoBringsItsChestOnce) {
    Save().SetAvatarLevel(6);
    const VideoAdManager& ads = VideoAdManager::Instance();
    Engine::StepWhile(app, [&] { return !ads.IsQualified(VideoAdType::VIDEO_CHEST); });
    // Stays open until the test resolves it, so the test decides when the video ends. The lambda
    // below gives the game a copy, and resolving this one reaches the game too.
    const Engine::Promise<Engine::AdResult> video;
    // The cast to a reference throws if other ads are in use, so the test can't go on with the
    // wrong ones.
    dynamic_cast<Engine::AdsStandIn&>(Engine::Ads::Instance()).SetVideo([=] { return video; });
    Open();
    const auto chests = [] { return Save().GetChestsSaveData().GetChestCount(ChestId::VIDEO); };
    ASSERT_TRUE(Tap(Screen(), "VideoAd"));
    // No step lies between the two taps, so the button must refuse from the moment of the first
    // one.
    EXPECT_FALSE(Tap(Screen(), "VideoAd")) << "with a second finger";
    Step(1);
    // The chest is for a finished video. Starting one must not bring it.
    EXPECT_EQ(chests(), 0);
    video.Resolve(Engine::AdResult::Finished);
    Step(1);
    EXPECT_EQ(chests(), 1);
    EXPECT_FALSE(Tap(Screen(), "VideoAd")) << "there is no other one yet";
    EXPECT_TRUE(Screen().Part("VideoAd").Part<Engine::Label>("Text").Text().starts_with("Next video"));
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    // Jumps over the waiting time, after which the button has to accept a tap again.
    clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromHours(6));
    Step(2);
    EXPECT_TRUE(Tap(Screen(), "VideoAd"));
}

TEST(OfferBoxTest, ShowsAsManyRewardsAsFit) {
    const struct {
        std::size_t rewards;
        float width;
        std::size_t shown;
    } cases[] = {{1, 10, 1}, {2, 272, 2}, {2, 271, 1}, {3, 353, 1}, {3, 354, 2}, {6, 1000, 6}, {7, 1000, 5}};
    for (const auto& each : cases) {
        EXPECT_EQ(OfferBox::CountShown(each.rewards, each.width), each.shown) << each.rewards << " in " << each.width;
    }
}

TEST_F(DashboardScreenTest, TheBoxShowsTheNextOfferOnceTheGiftIsTaken) {
    SetSchedules({}, {"firewood"});
    Open();
    const auto title = [] { return Screen().Part("Offer").Part<Engine::Label>("Title").Text(); };
    const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox();
    // The gift's id is used below, so the test can't go on without a gift.
    ASSERT_TRUE(gift);
    EXPECT_TRUE(Screen().Part<OfferBox>("Offer").IsPresent());
    const std::string first = title();
    EXPECT_FALSE(SpecialGifts::Claim(gift->id).empty());
    Step(2);
    // What comes next depends on what else is on offer: either the box is gone or it has another
    // title. The old gift must not stay.
    EXPECT_TRUE(!Screen().Part<OfferBox>("Offer").IsPresent() || title() != first);
}

// The game's content, with other text in one of its files.
class ChangedContent {
protected:
    // Builds a content folder that differs in one file. For "GameConfigs/GameConfigInvasions.json"
    // the part before the first slash, GameConfigs, is copied, and everything else in content is
    // linked. The change gets the old text and returns the new one.
    ChangedContent(const std::string& file, const auto& change) {
        namespace fs = std::filesystem;
        const std::string folder = file.substr(0, file.find('/'));
        for (const auto& entry : fs::directory_iterator("content")) {
            const fs::path copy = fs::path(folder_.Path()) / entry.path().filename();
            // The target has to be absolute, because a relative link would be looked up from the
            // temporary folder. The folder with the changed file isn't linked, or else writing
            // would change the real content.
            if (entry.path().filename() != folder) fs::create_symlink(fs::absolute(entry.path()), copy);
        }
        // Without the recursive option this copies the files directly in the folder, but not what
        // lies in folders below.
        fs::copy("content/" + folder, folder_.Path() + "/" + folder);
        folder_.Write(file, change(folder_.Read(file)));
    }

    // The game reads its content from here, so this has to exist before the game starts and until
    // it has ended. Classes that use it name ChangedContent as their first base: bases are built
    // in that order and destroyed in reverse.
    Engine::TemporaryFolder folder_;
};

// An invasion of which a chest is advertised.
class ChestAdTest : ChangedContent, public LobbyTest {
protected:
    ChestAdTest()
        : ChangedContent("GameConfigs/GameConfigInvasions.json",
                         [](std::string invasions) {
                             const char* ad = R"("DashboardFeatureChestAdImage": "clan_chest",
                                 "DashboardFeatureChestAdTitleKey": "UI_YES", "DashboardFeatureChestAdTextKey": "UI_NO",)";
                             // Puts the new keys before the first DashboardFeatureImage. Their
                             // text ends with a comma, so the JSON stays valid. If the key weren't
                             // found, insert would throw, and the test couldn't run with unchanged
                             // content.
                             return invasions.insert(invasions.find("\"DashboardFeatureImage\""), ad);
                         }),
          LobbyTest({.contentFolder = folder_.Path()}) {}
};

TEST_F(ChestAdTest, TheBannerLeadsToTheChestOnceTheInvasionIsOpenToThePlayer) {
    WinFirstBattle();
    // Finds a banner by its picture and follows it. The result only says whether there was such a
    // banner; where it led is checked separately.
    const auto tap = [this](std::string_view picture) {
        for (const DashboardFeature& feature : ListDashboardFeatures()) {
            if (feature.picture != picture) continue;
            feature.navigate();
            Step(1);
            return true;
        }
        return false;
    };
    const auto isInShop = [] { return Manager().CurrentGameState().StateId() == GameStateId::Shop; };
    // Level 11 is one below the limit: the chest's banner is there already, but it doesn't lead to
    // the shop until level 12.
    Save().SetAvatarLevel(11);
    SetEvents({{1, 2}}, {});
    EXPECT_TRUE(tap("banners/invasion_slime")) << "before the invasion begins";
    SetEvents({{-1, 2}}, {});
    EXPECT_TRUE(tap("banners/clan_chest"));
    EXPECT_FALSE(isInShop()) << "at a low level";
    Save().SetAvatarLevel(12);
    EXPECT_TRUE(tap("banners/clan_chest"));
    EXPECT_TRUE(isInShop());
}

// The shipped game has no address of a community.
class CommunityBoxTest : ChangedContent, public LobbyTest {
protected:
    // The change ignores the old text and writes one link. That is why the popup below has a part
    // for Discord, but none for Facebook.
    CommunityBoxTest()
        : ChangedContent("services/Links.json",
                         [](const std::string&) { return R"({"Discord": {"Web": "https://example.org"}})"; }),
          LobbyTest({.contentFolder = folder_.Path()}) {}
};

TEST_F(CommunityBoxTest, TheCommunityIsThereWhileThereIsRoom) {
    WinFirstBattle();
    // Leaves the dashboard and enters it again, so the boxes are chosen anew for this level and
    // these gifts.
    const auto isShown = [&](std::int32_t level, std::initializer_list<const char*> gifts) {
        Save().SetAvatarLevel(level);
        SetSchedules({}, gifts);
        Manager().GoTo(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::Dashboard);
        Step(0.5f);
        return Shown<DashboardGameStateController>()->Object().Part("Community").IsActive();
    };
    EXPECT_FALSE(isShown(3, {"firewood"})) << "beside a gift and a video";
    EXPECT_TRUE(isShown(3, {}));
    Tap(Shown<DashboardGameStateController>()->Object(), "Community");
    Step(0.5f);
    EXPECT_TRUE(Shown<SocialMediaLinksPopup>()->Part("Discord").IsActive());
    EXPECT_FALSE(Shown<SocialMediaLinksPopup>()->Part("Facebook").IsActive());
}

// What the games tell the test, in memory that all share.
struct Report {
    // Atomic, because the game's process writes while the test's process may read.
    std::atomic<int> seconds = 0;
    // With -1 a value that was never reported can't be taken for a real count, as 0 could.
    std::atomic<int> chests = -1, wood = -1;
};

// Takes a gift and watches a video, each with two fingers.
class BoxesGame final : LobbyTest {
public:
    // Several processes open the same folder one after the other, so each goes on with what the
    // last one had saved. The schedule is set each time, because it must be there in the new
    // process too.
    explicit BoxesGame(const std::string& folder) : LobbyTest({.playerFolder = folder}) {
        SetSchedules({}, {"firewood"});
    }

    void Prepare(Report& report) {
        WinFirstBattle();
        Save().SetAvatarLevel(8);
        // Counts the wood after the battle, so nothing won there is mistaken for the gift. Storing
        // comes last, so the next process starts from exactly this state.
        report.wood = Wood();
        Store();
    }
    void Play(Report& report) {
        // The function does one thing per call and tells whether there was something to do.
        // Rewards on the screen go first, then the gift, then the video; false means that all has
        // been taken.
        PlayUntilIdle(report.seconds, [&] {
            // The result is true even if the tap misses, for instance while the popup still moves.
            // Otherwise the game would count as idle with rewards still waiting.
            if (auto* popup = Shown<RewardsPopup>()) return Tap(popup->Object(), "Claim", 2) || true;
            if (SpecialGifts::GetSpecialGiftForDashboardBox()) {
                if (const auto* gift = Shown<ShopOfferItemView>()) return Tap(gift->Object(), "Buy", 2) || true;
                return TapAtHome("Offer");
            }
            // Tries until the chest is there. From then on this is false, and the game may become
            // idle.
            return Chests() == 0 && TapAtHome("VideoAd");
        });
        // Reported only at the end, so a process that is killed earlier leaves the former values
        // in place.
        report.chests = Chests();
        report.wood = Wood();
    }

private:
    static int Chests() { return Save().GetChestsSaveData().GetChestCount(ChestId::VIDEO); }
    static int Wood() { return Save().GetMaterial(MaterialId::WOOD_1); }
    // Taps the box, or first goes home if the dashboard isn't there yet; a later call then taps.
    // Both count as something done, so the result is always true.
    bool TapAtHome(const char* box) {
        const auto* home = Shown<DashboardGameStateController>();
        if (home && home->Object().IsActive()) {
            Tap(home->Object(), box, 2);
        } else {
            Manager().GoTo(GameStateId::Dashboard);
        }
        return true;
    }
    // GoogleTest leaves this function pure virtual. The class is used as a plain object, so it
    // needs a body but no content.
    void TestBody() override {}
};

TEST(KilledBoxes, GiftsAndVideosArriveOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { BoxesGame(folder.Path()).Prepare(*report); }));
    // Kept in a variable of its own, because Play overwrites the wood in the report.
    const int before = report->wood;
    // The game is built inside the function, so each process has its own and shares just the
    // folder and the report.
    const auto play = [&] { BoxesGame(folder.Path()).Play(*report); };
    EXPECT_GE(KillAndRunGameProcesses(play, report->seconds, 6, 3), 3);
    // Exact numbers catch both errors. A lost gift would leave the wood at before, one taken twice
    // would make it before + 180, and a doubled video would show as a second chest.
    EXPECT_EQ(report->chests, 1);
    EXPECT_EQ(report->wood, before + 90);
}

}  // namespace
}  // namespace Qarn
