/*
 * Runs level scripts in a battle and reads the player's luck to see which actions ran, in what
 * order and when. An action runs at a moment of the battle or when its tag is called, by
 * CallScript or by another action, and may wait first. Later tests cover the limits on depth,
 * number and waiting, and what errors, the end of the battle, a restart or the frame rate do to
 * actions.
 */
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "combat/BattleEvents.h"
#include "levels/actions/BattleAction.h"
#include "levels/scene/LevelController.h"
#include "shell/GlobalNotifier.h"
#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

constexpr std::string_view ThrowKeyword = "throw";

// An action that always fails, made known to scripts under its keyword by the part below.
class ActionThrow final : public ActionKind<ActionThrow> {
    void Execute(FightController&) override { throw std::runtime_error("an action throws"); }
};

const BattleActionPart<ActionThrow, ThrowKeyword> part;

// The script changes the player's luck, which tells what has run.
class BattleActionsTest : public BattleTest {
protected:
    void StartScript(const std::string& rows) { StartRows(Road + rows); }
    float Luck() const { return fight->LuckFromActions(); }
};

TEST_F(BattleActionsTest, RunAtTheirMomentOfTheBattle) {
    const std::string script = R"(
wave 10 0 0 1 -1 0 -1
group enemy 0_1 mino/grunt 1 0 0 0 0 0 0 0 0
wave 10 0 0 1 -1 0 -1
group enemy 0_1 mino/grunt 1 0 0 0 0 0 0 0 0
action luck -1 0 0 0 0 0 1 1
action luck -1 0 0 1 0 0 1 1
action luck 1 0 0 0 0 0 10 1
action luck 1 0 0 1 0 0 100 1
action luck -2 0 0 0 0 0 5 1
action luck -3 0 0 0 0 0 1000 1
action luck -4 0 0 0 0 0 2000 1
action luck -5 0 0 0 0 0 10000 1
action luck -6 0 0 0 0 0 20000 1
action luck -7 0 0 0 0 0 30000 1
)";
    // The first number of an action is its moment. The 112 from the waves stays in each sum. With
    // lives left, -3 adds 1000 and one of -5, -6 and -7 joins it: 5 lives lost give 112 + 1000 +
    // 20000 = 21112. With all 20 lost, -4 alone adds its 2000. Nothing calls the -2 row, so its 5
    // never shows.
    struct {
        int livesLost;
        float luckAtEnd;
    } const ends[] = {{0, 31'112}, {5, 21'112}, {15, 11'112}, {20, 2'112}};
    for (const auto& end : ends) {
        StartScript(script);
        EXPECT_EQ(Luck(), 2);
        CallWave();
        Step(1);
        EXPECT_EQ(Luck(), 12) << "the second wave is announced";
        Step(10);
        EXPECT_EQ(Luck(), 112) << "it has come";
        if (end.livesLost > 0) fight->LifeController().TakeDamage(end.livesLost);
        fight->SetShouldEndBattleFlag();
        Step();
        EXPECT_EQ(Luck(), end.luckAtEnd) << end.livesLost << " lives lost";
    }
}

TEST_F(BattleActionsTest, FollowEachOtherByTheirTags) {
    // After the moment come an action's own tag and the tag it calls next. The last number of a
    // luck row adds (1) or sets (0). In the first script tag 1 adds 1, its follower sets 50, then
    // the second row of tag 1 sets 7; if followers came last, 50 would be left.
    struct {
        const char* description;
        const char* rows;
        float luck, luckAfterThreeSeconds;
        const char* log = "";
    } const scripts[] = {
        {"a chain is complete before the next action with the tag", R"(
action luck -2 1 2 0 0 0 1 1
action luck -2 1 0 0 0 0 7 0
action luck -2 2 0 0 0 0 50 0)",
         7, 7},
        {"an action waits", "action nop -2 1 2 0 1 0\naction luck -2 2 0 0 0.5 0.5 1 1", 0, 1},
        {"a negative chance still waits", "action luck -2 1 0 0 0 -1 1 1", 0, 1},
        {"a loop with waits goes on", "action luck -2 1 1 0 0.9 0 1 1", 0, 3},
        {"muted actions call nothing", R"(
action filter_action -2 1 0 0 0 0 1 2 3 ;
action luck -2 1 2 0 0 0 1 1
action luck -2 2 4 0 0 0 10 1
action luck -2 4 0 0 0 0 100 1
action filter_action -2 1 5 0 1 0 0 2 ;
action nop -2 5 2 0 0 0)",
         1, 111},
        {"a loop without waits", "action luck -2 1 1 0 0 0 1 1", 64, 64,
         "Battle actions max depth reached, breaking possoble loop.\n"},
        {"a loop that branches", "action nop -2 1 1 0 0 0\naction nop -2 1 1 0 0 0", 0, 0,
         "Battle actions max depth reached, breaking possoble loop.\nMore than 10000 battle actions run at once\n"},
        {"the first case that holds", R"(
trigger tap 31 0 1 ;
trigger tap 32 0 0 ;
item sprite oak.png 500 600 0 0 41 0
item sprite oak.png 600 600 0 0 42 0
action visible -1 0 0 0 0 0 0 42 ;
action switch -2 1 0 0 0 0 9 case 2 trigger all 31 32 ; case 2 visible none 41 42 ; case 2 dg_hard any ; case 3 trigger some 31 32 ; case 2 never none ;
action luck -2 2 0 0 0 0 1 1
action luck -2 3 0 0 0 0 10 1
action luck -2 3 4 0 0 0 10 1
action switch -2 4 0 0 0 0 5 case 2 visible all 41 42 ; case 2 trigger any 32
action luck -2 5 0 0 0 0 100 1)",
         120, 120},
        {"one of the tags",
         "action random -2 1 0 0 0 0 2 2 2\naction luck -2 2 0 0 0 0 1 1\naction random -2 1 0 0 0 0", 1, 1},
    };
    // The loop that waits 0.9 seconds runs at 0.9, 1.8 and 2.7, thus three times in three seconds.
    // In the one that branches both rows call both again, doubling at each step down to depth 64,
    // so a limit on the total has to stop it.
    for (const auto& script : scripts) {
        SCOPED_TRACE(script.description);
        Engine::CapturedLog log;
        StartScript(script.rows);
        EXPECT_EQ(log.Take(), "");
        CallScript(1);
        // In the switch script tap 32 isn't armed and item 42 is hidden, so case 3 is the first to
        // hold and adds 10 + 10; the second switch finds no case and falls back to 5 for 100 more.
        EXPECT_EQ(Luck(), script.luck);
        Step(3);
        EXPECT_EQ(Luck(), script.luckAfterThreeSeconds);
        EXPECT_EQ(log.Take(), script.log);
    }
}

TEST_F(BattleActionsTest, CanCostThePlayerLives) {
    StartScript("action hurt -2 1 0 0 0 0 2");
    CallScript();
    EXPECT_EQ(fight->LifeController().CurrentLife(), 18);
}

TEST_F(BattleActionsTest, AnErrorInOneDoesntKeepTheBattleFromBeginningAndEnding) {
    bool hasEnded = false;
    Brimwick::Events::Slot slot{GlobalNotifier::Instance()};
    slot.SubscribeOn(BattleEndEvent::Name, {fight, [&](const auto&) { hasEnded = true; }});
    Engine::CapturedLog log;
    StartScript("action throw -1 0 2 0 0 0\naction throw -3 0 2 0 0 0\naction luck -2 2 0 0 0 0 1 1");
    EXPECT_TRUE(fight->BattleInitialized());
    EXPECT_EQ(Luck(), 1) << "what follows it still runs";
    fight->SetShouldEndBattleFlag();
    Step(2);
    EXPECT_TRUE(hasEnded);
    EXPECT_NE(log.Take().find("an action throws"), std::string::npos);
}

TEST_F(BattleActionsTest, AtMost1000Wait) {
    StartScript("action luck -2 1 0 0 1 0 1 1");
    Engine::CapturedLog log;
    // One call more than can wait: the last is dropped with a message. Once the others have run
    // there is room again.
    for (int i = 0; i < 1001; ++i) CallScript(1);
    EXPECT_EQ(log.Take(), "More than 1000 battle actions wait\n");
    Step(2);
    EXPECT_EQ(Luck(), 1000);
    CallScript(1);
    Step(2);
    EXPECT_EQ(Luck(), 1001);
}

TEST_F(BattleActionsTest, WhatWaitedIsDroppedAtTheEnd) {
    // Each hurt would cost all 20 lives. The first still waits when the battle ends; the second is
    // called after the end and takes nothing either.
    const std::string script = "action hurt -1 0 0 0 1 0 20\naction luck -3 1 2 0 1 0 1 1\naction hurt -2 2 0 0 0 0 20";
    StartScript(script);
    const UnitModel& walker = Walker(TypeOf("mino/grunt"));
    Step(0.5f);
    fight->SetShouldEndBattleFlag();
    Step();
    const Engine::Vec2 position = walker.LevelPosition();
    Step(2);
    EXPECT_EQ(fight->LifeController().CurrentLife(), 20);
    EXPECT_EQ(Luck(), 1) << "actions of the end can wait";
    EXPECT_EQ(walker.LevelPosition(), position);

    StartScript(script);
    Step(0.5f);
    fight->ResetLevelForBattleRestart();
    Step(2);
    EXPECT_EQ(fight->LifeController().CurrentLife(), 20);
}

TEST_F(BattleActionsTest, EndTheSameAtEachFrameRateWithPausesAndAfterARestart) {
    const std::string script = R"(
item marker 500 384 0 0 5 200
item marker 200 300 0 0 7 90
item sprite oak.png 500 600 0 0 6 0
trigger unit_on 0 2 3 5 ; 5 ;
action spawn -1 0 1 0 0.1 0.5 1 5 ; mino/grunt enemy 0 1 0 0 1 0
action random -2 1 0 0 0.2 0.3 1 1 3
action luck -2 2 0 0 0 0 1 1
action bezier -2 1 0 0 0 0 1 6 ; sine_in 2 5 7 ;
action walk -2 3 0 0 0 0.4 1 5 ; 5 (null) 0
)";
    const auto play = [&](float frameTime, float timescale, bool pauses) {
        fight->HandleFastForwardToggle(true, timescale);
        // Each run covers six seconds of battle: 360 frames of 1/60, 120 of 1/20, or 90 of 1/60 at
        // fourfold speed. Rounding keeps an inexact quotient from losing a frame.
        for (int i = 0; i < static_cast<int>(std::lround(6 / frameTime / timescale)); ++i) {
            if (pauses && i % 7 == 0) {
                fight->PauseBattle();
                app.Step(0.3f);
                fight->UnpauseBattle();
            }
            app.Step(frameTime);
        }
        // The first point isn't a place but holds luck and battle time, so that one exact
        // comparison covers them too.
        std::vector<Engine::Vec2> result{{Luck(), fight->BattleTimer().BattleTime()}};
        for (const UnitModel* unit : fight->UnitsController().Enemies()) result.push_back(unit->LevelPosition());
        fight->LevelController().IterateStaticItemsUsing([&](const Node& node) { result.push_back(node.Position()); });
        return result;
    };
    StartScript(script);
    const auto expected = play(1 / 60.0f, 1, false);
    EXPECT_GT(expected.front().x, 0);
    EXPECT_EQ(expected.size(), 3);
    StartScript(script);
    EXPECT_EQ(play(1 / 20.0f, 1, true), expected);
    fight->ResetLevelForBattleRestart();
    fight->StartFight({});
    EXPECT_EQ(play(1 / 60.0f, 4, false), expected);
}

}  // namespace
}  // namespace Qarn
