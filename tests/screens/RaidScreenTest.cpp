/*
 * Plays the raid screen with the lobby's states, popups and save behind it. The fixture opens the
 * raid "generic"; the tests then tap named parts of the page or write progress straight into the
 * save, let time pass with Step, and compare what the screen shows with what the save holds. Some
 * close the raid with SetOpen at an awkward moment, before a payment or during a battle, to see
 * that nothing is paid in vain or lost.
 */
#include <gmock/gmock.h>

#include <string>

#include "config/LibChestsData.h"
#include "data/json/JsonText.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "levels/locations/RaidBattleLocation.h"
#include "map/RaidGameStateData.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "notifications/BadgeUtils.h"
#include "quests/Quest.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/raids/RaidGameStateController.h"
#include "screens/raids/RaidGradeItemView.h"
#include "shop/VipManager.h"
#include "support/LobbyTest.h"
#include "support/OpenRaids.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {
namespace {

using enum RaidGradeKey;
using State = RaidGradeItemView::State;

class RaidScreenTest : public LobbyTest {
protected:
    RaidScreenTest() : raid_(SetOpen("generic", true)) { Save().SetAvatarLevel(20); }

    // Passes through the campaigns on each call, so that a test can change the save, call this
    // again and get the raid state entered anew.
    void Open() {
        Manager().BackUpToState(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::Raid, std::make_shared<RaidGameStateData>(raid_));
        Step(0.5f);
    }
    static const Engine::SceneObject& Page() { return Shown<RaidGameStateController>()->Part("Generic"); }
    static std::string TextOf(std::string_view label) { return Page().Part<Engine::Label>(label).Text(); }
    // Neither pointer is checked: the raid must have been begun, by RaidBattleLocation::Enter or
    // by a tap on Start, before a test calls this.
    RaidGradeProgress& Progress() const {
        return *Save().GetRaidsProgress().GetCurrentRaidProgress(raid_)->GetGradeProgress(Easy);
    }

    const GameConfigs::LibRaid& raid_;
};

TEST_F(RaidScreenTest, TheLobbyLeadsToItFromLevel8On) {
    // Visits the map first, so that the dashboard is entered again with the level that was just
    // set. Closing the popups keeps those of a refused visit out of the next one.
    const auto leads = [this] {
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        Manager().GoTo(GameStateId::Dashboard);
        Step(0.5f);
        Tap(Shown<DashboardGameStateController>()->Object(), "Raids");
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        return Manager().CurrentGameState().StateId() == GameStateId::Raid;
    };
    Save().SetAvatarLevel(7);
    EXPECT_FALSE(leads());
    Save().SetAvatarLevel(8);
    EXPECT_TRUE(BadgeUtils::CheckForTutorialRaidBadge());
    EXPECT_TRUE(leads());
    EXPECT_FALSE(BadgeUtils::CheckForTutorialRaidBadge()) << "the player has seen it";
}

TEST_F(RaidScreenTest, AGradeShowsWhatIsPossible) {
    // After one reset today, 300 VIP points no longer suffice for another, but 5000 do. In the
    // last row nine resets are made, and the grade counts as Open although its chest is claimed.
    const struct {
        std::int32_t avatarLevel, vipPoints;
        bool isClaimed;
        std::int32_t resetsToday;
        State state;
    } cases[] = {
        {7, 0, false, 0, State::Locked},      {8, 0, false, 0, State::Open},
        {8, 0, true, 0, State::VipLocked},    {8, 300, true, 0, State::Resettable},
        {8, 300, true, 1, State::VipLocked},  {8, 5000, true, 1, State::Resettable},
        {8, 1'000'000, true, 9, State::Open},
    };
    RaidBattleLocation::Enter(raid_, Easy);
    // The rows share one save, and the daily count can only be raised here. New rows have to keep
    // resetsToday from falling: it runs 0, 0, 0, 0, 1, 1, 9.
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Save().SetAvatarLevel(each.avatarLevel);
        Progress().SetRewardClaimed(each.isClaimed);
        // Adds just the difference, so that the total becomes the row's: from 300 to 5000 points
        // it adds 4700, and between two rows of 300 it adds 0.
        VipManager::AddCompensationPoints(each.vipPoints - VipManager::VipPoints());
        const auto day = NetworkTimeManager::Instance().CurrentTime().Date();
        QuotaSaveData& quotas = Save().GetQuotaSaveData();
        while (quotas.GetDailyCount(DailyQuotaType::RAID_RESET, day) < each.resetsToday) {
            quotas.IncreaseDailyCount(DailyQuotaType::RAID_RESET, day);
        }
        EXPECT_EQ(RaidGradeItemView::StateOf(raid_, Easy), each.state);
        // The price follows the resets of the day, whatever the state is: 50 at first, 100 after
        // one, 500 after nine.
        EXPECT_EQ(RaidGradeItemView::GetResetCost(), 50 * (each.resetsToday + 1));
    }
}

// The lobby hands the chest over on this screen, if the player leaves the map before.
TEST_F(RaidScreenTest, AGradeFollowsItsReward) {
    const auto shows = [](const char* part) { return Page().Part("Easy").Part(part).IsActive(); };
    Open();
    EXPECT_FALSE(shows("Stars")) << "nothing is begun";
    RaidBattleLocation::Enter(raid_, Easy);
    Open();
    EXPECT_TRUE(shows("Stars"));
    EXPECT_FALSE(shows("Claimed"));
    Progress().SetRewardClaimed(true);
    // The page isn't opened again here: it has to notice the claimed reward by itself while it is
    // shown.
    Step(1.1f);
    EXPECT_TRUE(shows("Claimed"));
    EXPECT_FALSE(shows("Start")) << "only a reset leads there";
}

TEST_F(RaidScreenTest, TheTopPrizeIsAResourceOfTheChest) {
    const auto& chest = *GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(ChestId::STAR);
    // Copies, because showsPrize replaces the list that they come from.
    const RewardItem card = chest.featured.front(), charm = chest.featured.back();
    const auto showsPrize = [&](const RewardItem& featured, std::int32_t avatarLevel) {
        const_cast<GameConfigs::LibChest&>(chest).featured = {featured};
        Save().SetAvatarLevel(avatarLevel);
        Open();
        return Page().Part("Easy").Part("TopPrize").IsActive();
    };
    EXPECT_TRUE(showsPrize(charm, 8));
    EXPECT_FALSE(showsPrize(card, 8));
    EXPECT_FALSE(showsPrize(charm, 7)) << "the grade is locked";
}

TEST_F(RaidScreenTest, ABattleCountsForTheMapAndForQuests) {
    const auto quest = [](const char* id) -> Quest& {
        // The slot is loaded on the first call for an id; later calls return the same quest with
        // its count so far. So the quests must be asked for once before the battle, or its win
        // wouldn't count.
        QuestSlotProgress& slot = Save().GetQuestsProgress().GetOrCreateQuestSlotProgress(id);
        if (!slot.Quest()) {
            slot.Load(
                ParseJson(std::string(R"({"Quest": {"Id": ")") + id + R"(", "Total": 9, "RaidGradeKey": "Easy"}})"));
        }
        return *slot.Quest();
    };
    for (const char* id :
         {"win_raid", "battle_raid_grade", "complete_raid", "complete_raid_grade", "complete_raid_perfect"})
        quest(id);
    Open();
    ASSERT_TRUE(Tap(Page().Part("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    const std::int32_t energy = Save().GetCurrency(CurrencyType::Energy), gold = Save().GetCurrency(CurrencyType::Gold);
    WinNext();
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Energy), energy - raid_.grades.At(Easy).levelEnergyCost);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold + raid_.grades.At(Easy).levelRewardGold);
    EXPECT_EQ(quest("win_raid").count, 1);
    EXPECT_EQ(quest("battle_raid_grade").count, 1);
    EXPECT_EQ(quest("complete_raid").count, 0);
    LeaveBattle();

    // All other battles were won before, one of them with two stars.
    const auto& location = Shown<WorldMapGameStateController>()->GetBattleLocation();
    const auto& nodes = location.WorldMapData()->MapNodes();
    for (const MapNodeData& node : nodes) {
        MapNodeProgress& progress = Progress().worldProgress.GetOrCreateMapNodeProgress(node.tag);
        // Leaves node 2 for the battle below and keeps what is already won. Node 3 gets two stars,
        // so the raid can be completed but not perfectly: complete_raid_perfect stays at 0.
        if (node.tag == 2 || progress.WonCount() > 0) continue;
        progress.IncrementWonCount();
        progress.SetStarsEarned(node.tag == 3 ? 2 : 3);
    }
    Shown<WorldMapGameStateController>()->HandleMapNodeSelected(*location.WorldMapData()->GetMapNode(2));
    GoToBattle();
    ChooseDeck();
    EndBattle();
    EXPECT_EQ(quest("complete_raid").count, 1);
    EXPECT_EQ(quest("complete_raid_grade").count, 1);
    EXPECT_EQ(quest("complete_raid_perfect").count, 0);
}

TEST_F(RaidScreenTest, TheEndOfARaidTakesNothing) {
    Open();
    ASSERT_TRUE(Tap(Page().Part("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    const std::int32_t lastBattle = 5;
    Shown<WorldMapGameStateController>()->HandleMapNodeSelected(
        *Shown<WorldMapGameStateController>()->GetBattleLocation().WorldMapData()->GetMapNode(lastBattle));
    GoToBattle();
    ChooseDeck();
    // The raid closes while its battle is on. The player must still get the chest and be led back
    // to the raid screen.
    SetOpen("generic", false);
    EndBattle();
    // Counted after the battle but before it is left, since the chest is expected on the way back.
    const std::int32_t chests = Save().GetChestsSaveData().GetChestCount(ChestId::STAR);
    LeaveBattle();
    Step(8);
    // A message may hold up the way back, so it is closed whenever one is there. Ten rounds are
    // the limit if the screen never comes.
    for (int i = 0; i < 10 && Manager().CurrentGameState().StateId() != GameStateId::Raid; ++i) {
        if (auto* popup = Shown<UI::TextMessagePopup>()) Tap(popup->Object(), "Close");
        Step(1);
    }
    Step(1);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Raid);
    EXPECT_EQ(Save().GetChestsSaveData().GetChestCount(ChestId::STAR), chests + 1) << "the reward of the raid";
    EXPECT_FALSE(Save().GetRaidsProgress().GetRaidProgress("generic"));
}

TEST_F(RaidScreenTest, NobodyPaysForABattleThatCantBeginAnyMore) {
    Open();
    ASSERT_TRUE(Tap(Page().Part("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    ASSERT_TRUE(Tap(Shown<WorldMapGameStateController>()->Object(), "NextBattle"));
    Step(0.5f);
    ASSERT_TRUE(Shown<LevelPreparationPopup>());
    // The preparation popup is open but the battle hasn't begun; the raid closes in just this gap.
    const std::int32_t energy = Save().GetCurrency(CurrencyType::Energy);
    SetOpen("generic", false);
    Step(1.5f);
    ASSERT_TRUE(Shown<UI::TextMessagePopup>()) << "the player is told";
    Tap(Shown<UI::TextMessagePopup>()->Object(), "Close");
    Step(1);
    EXPECT_FALSE(Shown<LevelPreparationPopup>());
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Raid);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Energy), energy);
}

TEST_F(RaidScreenTest, TheNextRaidIntroducesItselfToThoseWhoWait) {
    const GameConfigs::LibRaid& first = SetOpen("tower", true);
    Manager().GoTo(GameStateId::Raid, std::make_shared<RaidGameStateData>(first));
    Step(0.5f);
    // Kept over the change of raids: the same screen has to switch its remarks while it is shown.
    const Engine::SceneObject& screen = Shown<RaidGameStateController>()->Object();
    EXPECT_TRUE(screen.Part("Remarks/tower").IsActive());
    Hide("tower");
    SetOpen("unit", true);
    Step(1.5f);
    EXPECT_FALSE(screen.Part("Remarks/tower").IsActive());
    EXPECT_TRUE(screen.Part("Remarks/unit").IsActive());
}

TEST_F(RaidScreenTest, AResetIsOnlyPaidIfThereIsSomethingToReset) {
    // Enough for a second reset too, which would cost 100 after the first 50, so a double payment
    // would show in the gems.
    Save().AddCurrency(CurrencyType::Gems, 200, "Test");
    VipManager::AddCompensationPoints(300);
    RaidBattleLocation::Enter(raid_, Easy);
    Progress().SetRewardClaimed(true);
    Open();
    const std::int32_t gems = Save().GetCurrency(CurrencyType::Gems);
    const Engine::SceneObject& grade = Page().Part("Easy");
    ASSERT_TRUE(Tap(grade, "Reset"));
    // The raid closes between the two taps, so the second finds nothing to reset. It must end in a
    // message, with the gems untouched.
    SetOpen("generic", false);
    Tap(grade, "Reset");
    EXPECT_TRUE(Shown<UI::TextMessagePopup>());
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems);
    Shown<UI::TextMessagePopup>()->CloseInstantly();

    SetOpen("generic", true);
    Open();
    Tap(Page().Part("Easy"), "Reset", 3);
    Step(0.1f);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems - 50);
    EXPECT_EQ(Progress().ResetCount(), 1);
    EXPECT_FALSE(Progress().IsRewardClaimed());
}

}  // namespace
}  // namespace Qarn
