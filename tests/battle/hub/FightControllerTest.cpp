/*
 * Tests the battle's clock, its speed and pause events, its end, and the units a level places on
 * the field. Battles are started from rows and advanced by steps, and the results are read from
 * the fight's controllers or caught as events from the global notifier. Callbacks run inside the
 * calls and steps that cause them, so their counters are set up and subscribed before those.
 */
#include "battle/hub/FightController.h"

#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugsController.h"
#include "combat/BattleEvents.h"
#include "shell/GlobalNotifier.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class FightControllerTest : public BattleTest {};

TEST_F(FightControllerTest, TheClockRunsOnlyWhileTheBattleIsntPaused) {
    StartRows();
    Step(1);
    EXPECT_NEAR(fight->BattleTimer().BattleTime(), 1, 0.001f);
    fight->PauseBattle();
    Step(1);
    EXPECT_NEAR(fight->BattleTimer().BattleTime(), 1, 0.001f);
    fight->UnpauseBattle();
    Step(1);
    // Would be 3 if the paused second counted.
    EXPECT_NEAR(fight->BattleTimer().BattleTime(), 2, 0.001f);
}

// The lesson about the speed button would end with a pause.
TEST_F(FightControllerTest, LessonsHearOfAnotherSpeedButNotOfAPauseAtTheNormalOne) {
    StartRows();
    int changes = 0;
    // Declared after the counter its callback writes to, so it is destroyed first.
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(TimescaleChangedEvent::Name, [&](const Brimwick::Events::Event&) { ++changes; });
    // At normal speed a pause isn't reported. Switching to fast, pausing and going on give 3
    // changes; staying fast gives 2 more for the pause and its end, 5 in all; switching back gives
    // the sixth. The second PauseBattle adds nothing.
    for (const auto& [isFast, expected] : {std::pair(false, 0), {true, 3}, {true, 5}, {false, 6}}) {
        fight->HandleFastForwardToggle(isFast, 2);
        fight->PauseBattle();
        fight->PauseBattle();
        fight->UnpauseBattle();
        EXPECT_EQ(changes, expected);
    }
}

TEST_F(FightControllerTest, TheTimeOfPreparationDoesntCountWhenTheBattleStarts) {
    StartRows(Road + std::string("wave 30 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 0"));
    Step(5);
    // Stays at -1 if the event doesn't come, so a missing event can't pass as a time of 0.
    float played = -1;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(BattleStartEvent::Name,
                     [&](const Brimwick::Events::Event&) { played = fight->BattleTimer().BattleTimeFromStart(); });
    CallWave();
    Step();
    // The 5 seconds of preparation are left out.
    EXPECT_EQ(played, 0);
}

TEST_F(FightControllerTest, WhatIsUnderWayAtTheEndPlaysOutButDoesntCount) {
    StartRows();
    Tower("archer");
    const UnitModel& first = Walker(Grunt("coins 5\nwards 1"));
    const UnitModel& weak = Enemy(Grunt("health 1\ncoins 5"), {320, 420});
    while (fight->SlugsController().Count() == 0) Step();
    // Read while an arrow is in the air, before the end is requested, so that later income would
    // show.
    const std::int32_t mana = fight->ManaController().CurrentMana();
    fight->SetShouldEndBattleFlag();
    Step(2);
    EXPECT_EQ(fight->SlugsController().Count(), 0) << "arrows don't hang in the air";
    EXPECT_TRUE(weak.Dead());
    // The weak unit carries 5 coins, but its death after the end brings no mana.
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana);
    const Engine::Vec2 position = first.LevelPosition();
    // Long enough for a walker that still moved to change its position and cost lives.
    Step(30);
    EXPECT_EQ(first.LevelPosition(), position) << "fighters stand still";
    EXPECT_EQ(fight->LifeController().CurrentLife(), 20);
}

TEST_F(FightControllerTest, UnitsOfTheLevelStandOnTheFieldFromTheStart) {
    const std::string units =
        "item unit mino/grunt 500 600 1 7 enemy\nitem unit mino/grunt 300 200 0 8 defender\n"
        "item unit missing 0 0 0 9 enemy\n";
    // The second round shows that the units of the first battle don't pile up.
    for (int battle = 0; battle < 2; ++battle) {
        StartRows(Road + units);
        // The row with the unknown type "missing" adds no unit and doesn't stop the level from
        // starting.
        ASSERT_EQ(fight->UnitsController().Enemies().size(), 1);
        ASSERT_EQ(fight->UnitsController().Defenders().size(), 1);
        const UnitModel& enemy = *fight->UnitsController().Enemies()[0];
        EXPECT_EQ(enemy.LevelPosition(), Engine::Vec2(500, 600));
        // The 1 after the position flips the unit, the 0 of the defender doesn't.
        EXPECT_TRUE(enemy.Flipped());
        EXPECT_FALSE(fight->UnitsController().Defenders()[0]->Flipped());
        // Units placed by the level don't count among the enemies that have to be killed.
        EXPECT_EQ(fight->UnitsController().NeedToKillEnemiesCount(), 0);
    }
}

}  // namespace
}  // namespace Qarn
