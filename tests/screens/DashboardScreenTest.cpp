#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/PageView.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/dashboard/DashboardMode.h"
#include "screens/dashboard/OfferBox.h"
#include "shop/offers/SpecialGifts.h"
#include "support/LobbyTest.h"
#include "support/Schedules.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {
namespace {

class DashboardScreenTest : public LobbyTest {
protected:
    void Open() {
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        Manager().GoTo(GameStateId::Dashboard);
        Step(0.5f);
    }
    static const Engine::SceneObject& Screen() { return Shown<DashboardGameStateController>()->Object(); }
    static bool HasFeature(std::string_view title) {
        return std::ranges::any_of(ListDashboardFeatures(),
                                   [&](const DashboardFeature& feature) { return feature.title.textKey == title; });
    }
};

TEST_F(DashboardScreenTest, BannersTellWhatIsNewForThePlayer) {
    SetSchedules({}, {});
    const std::int32_t raids = GameManager::Instance()->LibraryManager()->RaidsData().GetRequiredAvatarLevel(
        RaidDifficulty::Easy, RaidTier::Specific);
    const struct {
        std::int32_t level;
        const char* title;
        bool isShown;
    } cases[] = {
        {1, "UI_DASHBOARD_TUTORIAL_TITLE", true},      {5, "UI_DASHBOARD_LOGIN_TITLE", false},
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
    EXPECT_TRUE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
    Save().GetPlayerTracker().SetLoginIncentiveReceived(true);
    EXPECT_FALSE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
}

TEST_F(DashboardScreenTest, ModesHaveButtonsWhileTheyAreOpenOrNear) {
    const std::optional<TestEvent> none, runs{{-1, 2}}, comes{{1, 3}}, sellsShards{{-3, -1, 1}};
    constexpr std::int32_t High = 40;
    const struct {
        std::int32_t level;
        std::optional<TestEvent> invasion, assault;
        std::vector<std::string> modes;  // in brackets if they aren't open
    } cases[] = {
        {1, runs, runs, {}},
        {6, runs, none, {"(Raids)"}},
        {High, none, none, {"ClanQuests", "Raids", "SpecificRaids"}},
        {High, runs, comes, {"ClanQuests", "Invasion", "(Assault)", "Raids"}},
        {High, comes, sellsShards, {"ClanQuests", "(Invasion)", "Assault", "Raids"}},
    };
    for (const auto& each : cases) {
        Save().SetAvatarLevel(each.level);
        SetEvents(each.invasion, each.assault);
        std::vector<std::string> modes;
        for (const DashboardMode& mode : ListDashboardModes()) {
            const bool isPause = mode.name == "SpecificRaids" && mode.requiredLevel == 0;  // between two raids
            modes.push_back(mode.isOpen || isPause ? mode.name : "(" + mode.name + ")");
        }
        EXPECT_EQ(modes, each.modes) << "at level " << each.level;
    }
}

TEST_F(DashboardScreenTest, EventsBeginAndEndWhileThePlayerLooks) {
    Save().SetAvatarLevel(40);
    SetEvents({{-1, 0.5}}, {{0.5, 2}});
    Open();
    EXPECT_TRUE(Screen().FindPart("Invasion"));
    EXPECT_FALSE(Screen().Part("Assault").Part("Day").IsActiveSelf());
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(0.6));
    Step(2);
    EXPECT_FALSE(Screen().FindPart("Invasion"));
    EXPECT_TRUE(Screen().Part("Assault").Part("Day").IsActiveSelf());
}

TEST_F(DashboardScreenTest, EachButtonAndBannerLeadsSomewhereAndBackHome) {
    WinFirstBattle();
    Save().SetAvatarLevel(40);
    SetSchedules({}, {"firewood"});
    SetEvents({{-1, 2}}, {{-1, 2}});
    Manager().BackUpToState(GameStateId::Dashboard);
    Step(1);
    const auto comesHomeFrom = [this](GameStateId screen) {
        Step(1.5f);
        EXPECT_EQ(Manager().CurrentGameState().StateId(), screen);
        Manager().Back();
        Step(1.5f);
        EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Dashboard);
    };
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
    for (const GameStateId screen : Engine::Enum::Values<GameStateId>()) {
        const Engine::SceneObject* button = PanelsManager::Instance()->BottomButtonsPanel().ButtonOf(screen);
        if (!button) continue;
        ++screens;
        button->GetInChildren<Engine::Button>(Engine::Search::All)->Tap();
        comesHomeFrom(screen);
    }
    EXPECT_EQ(screens, 7);  // scavenging waits for the first boss
    for (const DashboardFeature& feature : ListDashboardFeatures()) {
        if (!feature.navigate) continue;
        feature.navigate();
        Step(2);
        EXPECT_NE(Manager().CurrentGameState().StateId(), GameStateId::Dashboard) << feature.title.textKey;
        Manager().BackUpToState(GameStateId::Dashboard);
        Step(2);
    }
}

TEST_F(DashboardScreenTest, BannersTakeTurns) {
    Open();
    auto& features = Screen().Part<DashboardFeatures>("Features");
    const auto& pages = Screen().Part<Engine::PageView>("Features");
    const DashboardFeature banner{.picture = "ui/gift", .title = {"UI_YES"}};
    features.Rebuild({banner});
    Step(20);
    EXPECT_EQ(pages.Page(), 0);
    features.Rebuild({banner, banner});
    std::vector<int> shown;
    for (int i = 0; i < 4; ++i) {
        Step(8);
        shown.push_back(pages.Page());
    }
    EXPECT_THAT(shown, testing::ElementsAre(1, 0, 1, 0));
}

TEST_F(DashboardScreenTest, TheBoxShowsTheNextOfferOnceTheGiftIsTaken) {
    SetSchedules({}, {"firewood"});
    Open();
    const auto title = [] { return Screen().Part("Offer").Part<Engine::Label>("Title").Text(); };
    const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox();
    ASSERT_TRUE(gift);
    EXPECT_TRUE(Screen().Part<OfferBox>("Offer").IsPresent());
    const std::string first = title();
    EXPECT_FALSE(SpecialGifts::Claim(gift->id).empty());
    Step(2);
    EXPECT_TRUE(!Screen().Part<OfferBox>("Offer").IsPresent() || title() != first);
}

}  // namespace
}  // namespace Qarn
