/*
 * Checks the assault screen and the rules behind it: how many plays a grade has, what a reset
 * costs, and what happens to stars, shards and rewards when a day or the assault ends at an
 * awkward moment. OpenAssault puts an assault in place, and the fixture keeps a pointer to it in
 * assault_, which the helpers for today's progress depend on. Some tests ask AssaultGradeItemView
 * and AssaultBattleLocation directly; others go through the lobby, tap the buttons and read the
 * objects on the screen. Time is moved through NetworkTimeManager.
 */
#include <gmock/gmock.h>

#include <string>

#include "cards/ShardUtils.h"
#include "config/LibAssaultsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "levels/locations/AssaultBattleLocation.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "screens/assaults/AssaultGameStateController.h"
#include "screens/assaults/AssaultGradeItemView.h"
#include "shop/ShardShop.h"
#include "support/LobbyTest.h"
#include "support/OpenAssault.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/prompts/WaitingRewards.h"

namespace Qarn {
namespace {

using enum AssaultGradeId;
using Engine::TimeSpan;
using State = AssaultGradeItemView::State;

// Open or a direct call of OpenAssault has to set assault_ before Today or Complete is used, since
// both dereference it or lead to code that does.
class AssaultScreenTest : public LobbyTest {
protected:
    // Easy opens at avatar level 10, as the table of the first test shows, so level 20 keeps the
    // lock out of the other tests.
    AssaultScreenTest() { Save().SetAvatarLevel(20); }

    // Goes back to the campaigns first, so that a second call enters the screen anew. Tests use
    // that after Complete to have the screen built from the changed progress.
    void Open(const OpenedAssault& opened) {
        assault_ = &OpenAssault(opened);
        Manager().BackUpToState(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::Assault);
        Step(0.5f);
    }
    static const Engine::SceneObject& Grade(const char* name) {
        return Shown<AssaultGameStateController>()->Part("Grades").Part(name);
    }
    AssaultDailyProgress& Today() const { return Save().GetAssaultsProgress().BeginDay(*assault_); }
    // As if the player had won all stars of today's map, and their reward.
    void Complete(AssaultGradeId grade) const {
        // A play is inserted only if today has none. Otherwise the current one is marked, so that
        // Complete by itself doesn't use up a second play.
        if (!Today().GetCurrentGradeProgress(grade)) Today().InsertGradeProgress(grade);
        Today().GetCurrentGradeProgress(grade)->SetPerfectRewardClaimed(true);
    }
    static std::int32_t Gems() { return Save().GetCurrency(CurrencyType::Gems); }
    static void SetTime(Engine::DateTime time) { NetworkTimeManager::Instance().SetNetworkTimestamp(time); }
    static Engine::DateTime Now() { return NetworkTimeManager::Instance().CurrentTime(); }

    const GameConfigs::LibAssault* assault_ = nullptr;
};

// The days so far, today included, are the plays a grade has, and resets are what remains of them:
// daysBefore + 1 - plays. With two days before and one play that is 2. The cost is 50 times the
// plays, but at least 50, so the third reset would cost 150. A claimed grade is Resettable while
// resets remain and Complete after that. Level 9 locks a grade only if it hasn't been played
// today.
TEST_F(AssaultScreenTest, AGradeHasAPlayForEachDay) {
    const struct {
        std::int32_t avatarLevel;
        int daysBefore, plays;
        bool isClaimed;
        State state;
        std::int32_t resets, cost;
    } cases[] = {
        {9, 0, 0, false, State::Locked, 1, 50},      {10, 0, 0, false, State::Open, 1, 50},
        {10, 0, 1, false, State::Open, 0, 50},       {10, 0, 1, true, State::Complete, 0, 50},
        {9, 0, 1, false, State::Open, 0, 50},        {10, 2, 1, true, State::Resettable, 2, 50},
        {10, 2, 2, true, State::Resettable, 1, 100}, {10, 2, 3, true, State::Complete, 0, 150},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        // The difference of the addresses is the index of the case. It gives each case a
        // generation of its own, so that plays of the previous case don't count.
        assault_ = &OpenAssault({.daysBefore = each.daysBefore, .generation = static_cast<int>(&each - cases) + 3});
        Save().SetAvatarLevel(each.avatarLevel);
        for (int i = 0; i < each.plays; ++i) Today().InsertGradeProgress(Easy).SetPerfectRewardClaimed(each.isClaimed);
        EXPECT_EQ(AssaultGradeItemView::StateOf(*assault_, Easy), each.state);
        EXPECT_EQ(AssaultGradeItemView::AvailableResets(*assault_, Easy), each.resets);
        EXPECT_EQ(AssaultGradeItemView::CalculateResetCost(*assault_, Easy), each.cost);
    }
}

// The last battle can end after midnight, or after the assault, and the player may come back much later.
TEST_F(AssaultScreenTest, TheRewardOfADayWaits) {
    // The assault has three days left: 0 claims on the same day, 1 after midnight while the
    // assault still runs, and 10 long after its end.
    for (const int days : {0, 1, 10}) {
        SCOPED_TRACE(days);
        assault_ = &OpenAssault({.left = TimeSpan::FromDays(3), .generation = days + 3});
        ShardUtils::MarkShardShopSeen();
        const auto location = AssaultBattleLocation::Enter(*assault_, Easy);
        // A perfect grade needs three stars on the nodes with a battle; the other nodes can't earn
        // stars and are left out.
        for (const MapNodeData& node : location->WorldMapData()->MapNodes()) {
            if (node.HasBattle()) location->WorldProgress()->GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(3);
        }
        SetTime(Now() + TimeSpan::FromDays(days));
        const std::int32_t gems = Gems();
        EXPECT_TRUE(ClaimPerfectAssault(Save()));
        EXPECT_FALSE(ClaimPerfectAssault(Save()));
        // The second claim must have added nothing. The amount is taken from the first entry of
        // rewardPerfect, so that entry has to be the gems.
        EXPECT_EQ(Gems(), gems + assault_->grades.At(Easy).rewardPerfect.front().count);
    }
}

TEST_F(AssaultScreenTest, BuyingShardsUsesNoPlay) {
    assault_ = &OpenAssault({.daysBefore = 2});
    ShardUtils::MarkShardShopSeen();
    ShardShop::GiveGemOffer(ShardShop::GetGemOffer(CardRarity::UNCOMMON));
    // Two days before and no play give 2 + 1 - 0 = 3. A purchase that wrongly counted as a play
    // would show up as 2 here.
    EXPECT_EQ(AssaultGradeItemView::AvailableResets(*assault_, Easy), 3);
    const auto location = AssaultBattleLocation::Enter(*assault_, Easy);
    location->WorldProgress()->GetOrCreateMapNodeProgress(1).SetStarsEarned(1);
    EXPECT_EQ(AssaultGradeItemView::AvailableResets(*assault_, Easy), 2);
}

TEST_F(AssaultScreenTest, NewStarsBringShardsAndTheLentCardIsThere) {
    Open({});
    ASSERT_TRUE(Tap(Grade("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    // The cast to a reference throws if the map belongs to another kind of location, so the test
    // can't go on with a wrong one.
    const auto& location =
        dynamic_cast<const AssaultBattleLocation&>(Shown<WorldMapGameStateController>()->GetBattleLocation());
    const std::int32_t perStar = location.AssaultGrade().shardsPerStar;
    // The battle is won but not left yet, so the checks up to LeaveBattle show that shards are
    // credited when the battle ends.
    WinNext();
    const FuseEvolveCardIdent lent = location.AssaultGrade().rewardCard;
    // The lent card leads the assault deck although the player's collection doesn't contain it.
    EXPECT_FALSE(Save().GetFuseEvolveCardSaveData().ContainsCardIdent(lent));
    const auto* deck = Save().GetFuseEvolveCardSaveData().GetAllDecks().Find(BattleDeckIndex::Assault);
    ASSERT_TRUE(deck);
    EXPECT_EQ(deck->front().CardIdent(), lent);
    EXPECT_GT(deck->size(), 1u);
    const std::int32_t stars = location.WorldProgress()->GetTotalStar();
    EXPECT_EQ(stars, 3);
    EXPECT_EQ(ShardUtils::GetShardCount(lent.rarity), stars * perStar);
    EXPECT_EQ(Save().GetAssaultsProgress().GetCurrentAssaultProgress(*assault_)->GetShardScore(lent.rarity),
              stars * perStar);
    LeaveBattle();

    // Plays the first node again. Its three stars were counted before, so the shards must stay at
    // 3 * perStar and not double.
    Shown<WorldMapGameStateController>()->HandleMapNodeSelected(*location.WorldMapData()->GetMapNode(1));
    GoToBattle();
    ChooseDeck();
    EndBattle();
    EXPECT_EQ(ShardUtils::GetShardCount(lent.rarity), stars * perStar) << "the stars aren't new";
}

TEST_F(AssaultScreenTest, TheMapCountsShardsThatWereBoughtInTheShop) {
    Open({});
    ASSERT_TRUE(Tap(Grade("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    Manager().GoTo(GameStateId::Shop);
    Step(0.5f);
    // The material is added directly while the shop covers the map, so the map must read the count
    // again when it returns.
    Save().AddMaterial(ShardUtils::GetShardMaterialId(CardRarity::UNCOMMON), 37);
    Manager().Back();
    WaitFor(GameStateId::WorldMap);
    const auto& box = Shown<WorldMapGameStateController>()->Part("Milestone");
    EXPECT_THAT(box.Part<Engine::Label>("Progress/Number").Text(), testing::StartsWith("37"));
}

TEST_F(AssaultScreenTest, AnEndDuringABattleTakesNothing) {
    Open({.left = TimeSpan::FromMinutes(30)});
    ASSERT_TRUE(Tap(Grade("Easy"), "Start"));
    WaitFor(GameStateId::WorldMap);
    ASSERT_TRUE(Tap(Shown<WorldMapGameStateController>()->Object(), "NextBattle"));
    GoToBattle();
    ChooseDeck();
    // The assault had 30 minutes left, so it has been over for half an hour when the battle ends.
    // The three stars must still bring their shards.
    SetTime(Now() + TimeSpan::FromHours(1));
    EndBattle();
    const std::int32_t shards = ShardUtils::GetShardCount(CardRarity::UNCOMMON);
    EXPECT_EQ(shards, 3 * assault_->grades.At(Easy).shardsPerStar);
    LeaveBattle();
    // The way back can show messages, so they are closed as they come. The limit of 20 rounds
    // makes a stuck screen fail instead of hanging the test.
    for (int i = 0; i < 20 && Manager().CurrentGameState().StateId() != GameStateId::Campaigns; ++i) {
        if (auto* popup = Shown<UI::TextMessagePopup>()) Tap(popup->Object(), "Close");
        Step(1);
    }
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Campaigns) << "map and screen are left";
    EXPECT_EQ(ShardUtils::GetShardCount(CardRarity::UNCOMMON), shards);
}

TEST_F(AssaultScreenTest, AResetLooksAtEverythingAgainAfterTheQuestion) {
    constexpr std::int32_t Cost = 50;
    Save().AddCurrency(CurrencyType::Gems, 500, "Test");
    // At 23:30 the game asks before a reset, and that question gives the cases their moment to
    // change something. One hour later it is 00:30 of the next day.
    const Engine::DateTime evening = Now().Date() + TimeSpan::FromDays(1) - TimeSpan::FromMinutes(30);
    const struct {
        const char* meanwhile;
        std::function<void()> happens;
        std::int32_t paid;
    } cases[] = {
        {"nothing", [] {}, Cost},
        {"the end", [] { OpenAssault({.daysBefore = 3, .left = -TimeSpan::FromMinutes(1)}); }, 0},
        {"another device has used the plays",
         [this] {
             while (AssaultGradeItemView::AvailableResets(*assault_, Easy) > 0) Today().InsertGradeProgress(Easy);
             // The last inserted play is marked as won too. The grade is then complete and not
             // merely open, and what stops the reset is that no play is left.
             Complete(Easy);
         },
         0},
        {"midnight", [&] { SetTime(evening + TimeSpan::FromHours(1)); }, 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.meanwhile);
        SetTime(evening);
        Open({.daysBefore = 3, .generation = static_cast<int>(&each - cases) + 10});
        Complete(Easy);
        // Opened again with the same values, so that the screen shows the grade as complete and
        // offers the reset.
        Open({.daysBefore = 3, .generation = static_cast<int>(&each - cases) + 10});
        const std::int32_t gems = Gems();
        ASSERT_TRUE(Tap(Grade("Easy"), "Reset"));
        Step(0.5f);
        auto* question = Shown<UI::YesNoPopup>();
        ASSERT_TRUE(question);
        // Happens between the question and the answer. Gems may be taken only if the reset is
        // still possible at the moment of the answer.
        each.happens();
        Tap(question->Object(), "Yes", 3);
        Step(1);
        EXPECT_EQ(Gems(), gems - each.paid);
        // A refused reset can leave a popup behind, which must not be there when the next case
        // looks for its question.
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    }
}

TEST_F(AssaultScreenTest, AResetBeginsAnotherMap) {
    Save().AddCurrency(CurrencyType::Gems, 500, "Test");
    SetTime(Now().Date() + TimeSpan::FromHours(36));  // in the last hour of a day, the game would ask first
    Open({.daysBefore = 1});
    Complete(Easy);
    Open({.daysBefore = 1});
    const std::int32_t gems = Gems();
    // Only the address is kept, to see that Enter leads to a different map after the reset.
    const auto* map = AssaultBattleLocation::Enter(*assault_, Easy)->WorldMapData();
    ASSERT_TRUE(Tap(Grade("Easy"), "Reset", 3));
    Step(0.1f);
    EXPECT_EQ(Gems(), gems - 50);
    // One day before today allows two plays: Complete has used the first and the reset begins the
    // second, for 50 gems.
    EXPECT_EQ(Today().CountPlays(Easy), 2);
    EXPECT_NE(AssaultBattleLocation::Enter(*assault_, Easy)->WorldMapData(), map);
    EXPECT_TRUE(Grade("Easy").Part("Start").IsActive());
}

// The lobby hands the reward over on this screen, if the player leaves the map before.
TEST_F(AssaultScreenTest, AGradeFollowsItsReward) {
    Open({});
    EXPECT_FALSE(Grade("Easy").Part("Tick").IsActive());
    Complete(Easy);
    // The screen isn't opened again here. It has to notice the changed progress by itself, within
    // little more than a second.
    Step(1.1f);
    EXPECT_TRUE(Grade("Easy").Part("Tick").IsActive());
}

// The screen stays open over midnight.
TEST_F(AssaultScreenTest, ANewDayBeginsAnew) {
    SetTime(Now().Date() + TimeSpan::FromHours(36));  // in the last hour of a day, the game would ask first
    Open({});
    Complete(Easy);
    Open({});
    EXPECT_TRUE(Grade("Easy").Part("Tick").IsActive());
    // From noon to noon, so midnight passes while the screen is open. Yesterday's reward must no
    // longer tick the grade.
    SetTime(Now() + TimeSpan::FromDays(1));
    Step(1.5f);
    EXPECT_FALSE(Grade("Easy").Part("Tick").IsActive());
}

}  // namespace
}  // namespace Qarn
