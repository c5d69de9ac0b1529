/*
 * Checks the screen where players choose a campaign: its locks and badges, the dial of
 * difficulties, and the button that leads to the map. The tests write progress straight into the
 * save and then call Show, which leaves the screen and returns to it so that it reads the save
 * again. The helpers look the screen up on each call, so they also work after it has been left.
 */
#include <gmock/gmock.h>

#include <string>
#include <utility>

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PageView.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/MapEvents.h"
#include "notifications/BadgeUtils.h"
#include "screens/campaigns/CampaignButton.h"
#include "screens/campaigns/CampaignDifficultySwitch.h"
#include "screens/campaigns/CampaignsGameStateController.h"
#include "support/LobbyTest.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {
namespace {

class CampaignsScreenTest : public LobbyTest {
protected:
    CampaignsScreenTest() { Show(); }

    // The way back from the map leads to this screen. A change in the save has to be followed by
    // this before the test looks at badges or locks.
    void Show() {
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        Manager().Back();
        Step(0.5f);
    }
    static const Engine::SceneObject& Screen() { return Shown<CampaignsGameStateController>()->Object(); }
    static int Page() { return Screen().GetInChildren<Engine::PageView>()->Page(); }
    // The campaigns of all islands.
    static std::vector<CampaignButton*> Campaigns() { return Screen().GetAllInChildren<CampaignButton>(); }
    // Sets one star on node 12 and nothing else, which is enough for the campaign to count as
    // completed.
    static void Win(const std::string& campaign) {
        auto& world = Save().GetCampaignModeProgress().GetOrCreateCampaignProgress(campaign).worldProgress;
        world.GetOrCreateMapNodeProgress(12).SetStarsEarned(1);
    }
};

TEST_F(CampaignsScreenTest, SaysWhatALockedCampaignNeeds) {
    ASSERT_EQ(Campaigns().size(), 3U);
    EXPECT_FALSE(Campaigns()[0]->IsLocked());
    // A locked campaign can still be tapped, but it answers with both of its conditions instead of
    // opening.
    Campaigns()[1]->Object().Require<Engine::Button>().Tap();
    Step(0.5f);
    auto* popup = Shown<UI::TextMessagePopup>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->Part<Engine::Label>("Message").Text(),
              "Complete “Mill Meadows” first.<br>Opens at avatar level 4.");
    popup->CloseInstantly();

    // Meets the two conditions that the message named.
    Win("meadow_normal");
    Save().GetAvatarSaveData().SetAvatarLevel(4);
    Show();
    EXPECT_TRUE(Campaigns()[1]->IsUnlockedAndUnseen());
    // The new campaign is on the second page, so the arrow that leads there carries the badge.
    EXPECT_TRUE(Screen().Part("Next/Badge").IsActive());
    Step(2);
    EXPECT_EQ(Page(), 0) << "the last campaign";
    Campaigns()[1]->Object().Require<Engine::Button>().Tap();
    WaitFor(GameStateId::WorldMap);
    Manager().Back();
    Step(0.5f);
    // The visit made it the last campaign, so the screen now opens at its page, and it no longer
    // counts as unseen.
    EXPECT_EQ(Page(), 1);
    EXPECT_FALSE(Screen().Part("Previous/Badge").IsActive());

    // Tap reports whether the button could be pressed. While scrolling is off both arrows must
    // refuse, and afterwards they work again.
    Shown<CampaignsGameStateController>()->SetScrollingEnabled(false);
    EXPECT_FALSE(Tap(Screen(), "Next"));
    EXPECT_FALSE(Tap(Screen(), "Previous"));
    Shown<CampaignsGameStateController>()->SetScrollingEnabled(true);
    EXPECT_TRUE(Tap(Screen(), "Previous"));
}

TEST_F(CampaignsScreenTest, TheBackButtonTellsOfNewRaids) {
    const auto isMarked = [] { return PanelsManager::Instance()->TopPanel().Object().Part("Back/Badge").IsActive(); };
    EXPECT_FALSE(isMarked());
    // This level opens raids that the player hasn't been told about.
    Save().GetAvatarSaveData().SetAvatarLevel(30);
    Show();
    EXPECT_TRUE(isMarked());
    // The badge goes only when no tier is left to introduce, so all of them are marked.
    for (const RaidTier tier : Engine::Enum::Values<RaidTier>()) BadgeUtils::MarkRaidsIntroduced(tier);
    Show();
    EXPECT_FALSE(isMarked());
}

TEST_F(CampaignsScreenTest, TheDialGoesThroughTheDifficultiesThatAreOpen) {
    // The dial is hidden until harder campaigns are within reach.
    EXPECT_FALSE(Screen().Part("Difficulty").IsActive());
    for (const char* campaign : {"meadow_normal", "hills_normal", "snow_normal"}) Win(campaign);
    // Taps the dial four times and notes the difficulty after each tap, which also shows where it
    // wraps around. The difficulty is set back to NORMAL, so that each call starts from the same
    // place.
    const auto difficulties = [&](std::int32_t avatarLevel) {
        Save().GetAvatarSaveData().SetAvatarLevel(avatarLevel);
        Show();
        std::vector<CampaignDifficulty> seen;
        for (int i = 0; i < 4; ++i) {
            Screen().Part<Engine::Button>("Difficulty").Tap();
            seen.push_back(Save().GetCampaignModeProgress().currentDifficulty);
        }
        Save().GetCampaignModeProgress().currentDifficulty = CampaignDifficulty::NORMAL;
        return seen;
    };
    using enum CampaignDifficulty;
    const auto& campaigns = GameManager::Instance()->LibraryManager()->CampaignsData();
    // One level too low, only two difficulties take turns. At the required level VORREL comes
    // between HARD and NORMAL, and with NIGHTMARE the four taps make exactly one round.
    EXPECT_THAT(difficulties(campaigns.VorrelCampaignRequiredAvatarLevel() - 1),
                testing::ElementsAre(HARD, NORMAL, HARD, NORMAL));
    EXPECT_THAT(difficulties(campaigns.VorrelCampaignRequiredAvatarLevel()),
                testing::ElementsAre(HARD, VORREL, NORMAL, HARD));
    EXPECT_THAT(difficulties(campaigns.NightmareCampaignRequiredAvatarLevel()),
                testing::ElementsAre(HARD, VORREL, NIGHTMARE, NORMAL));
}

TEST_F(CampaignsScreenTest, PlayOpensTheCampaignInView) {
    for (const char* campaign : {"meadow_normal", "hills_normal", "snow_normal"}) Win(campaign);
    const auto& campaigns = GameManager::Instance()->LibraryManager()->CampaignsData();
    Save().GetAvatarSaveData().SetAvatarLevel(campaigns.VorrelCampaignRequiredAvatarLevel());
    Show();
    std::string selected;  // as a lesson of the tutorial learns it
    // Declared after the string that its handler writes to, so it is destroyed first.
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(CampaignSelectedEvent::Name, [&](const auto& event) {
        selected = static_cast<const CampaignSelectedEvent&>(event).CampaignId();
    });
    // Opens the campaign in view and returns what the map shows, after checking that the event
    // named the same campaign. It then goes back, so calls can follow each other.
    const auto play = [&] {
        EXPECT_TRUE(Tap(Screen(), "Play"));
        WaitFor(GameStateId::WorldMap);
        const auto& location =
            static_cast<const CampaignBattleLocation&>(Shown<WorldMapGameStateController>()->GetBattleLocation());
        // The pair holds copies, which are still valid when the map has been left.
        const std::pair shown(location.Campaign().campaignId, location.Difficulty());
        EXPECT_EQ(selected, shown.first);
        Manager().Back();
        Step(0.5f);
        return shown;
    };
    EXPECT_EQ(play(), std::pair(std::string("meadow_normal"), LevelDifficulty::Normal));
    Tap(Screen(), "Difficulty");
    EXPECT_EQ(play(), std::pair(std::string("meadow_hard"), LevelDifficulty::Hard));
    // The avatar level opens this difficulty on the dial, but its campaign isn't unlocked, so
    // there is nothing to play.
    Tap(Screen(), "Difficulty");
    EXPECT_FALSE(Screen().Part("Play").IsActive()) << "the campaign is locked";
    // With three difficulties open, the third tap returns to the normal one.
    Tap(Screen(), "Difficulty");
    EXPECT_EQ(play(), std::pair(std::string("meadow_normal"), LevelDifficulty::Normal)) << "not the last campaign";
    // Turning the page is enough to change what Play opens; the campaign itself needn't be tapped.
    Screen().GetInChildren<Engine::PageView>()->ShowPage(1);
    Step(0.5f);
    EXPECT_EQ(play(), std::pair(std::string("hills_normal"), LevelDifficulty::Normal));
}

}  // namespace
}  // namespace Qarn
