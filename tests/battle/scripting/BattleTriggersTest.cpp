/*
 * Sets up triggers in a level script, then moves, kills or taps units and reads luck to see
 * whether a trigger fired. A trigger row gives its own tag, the tag it calls, a sum of bits, its
 * units and, after a semicolon, its markers. StartTrigger adds the row that turns a call of tag 1
 * into one more luck, so Fired counts such calls. Units are found by tag, so one with that tag
 * must be in the battle.
 */
#include "battle/scripting/BattleTriggersController.h"

#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// Two markers with the tags 3 and 4, a unit with each tag far away from them, and a trigger that brings luck.
class BattleTriggersTest : public BattleTest {
protected:
    void StartTrigger(const std::string& rows) {
        StartRows(Road + std::string(R"(
item marker 300 300 0 0 3 100
item marker 700 300 0 0 4 100
item unit mino/grunt 500 700 0 3 enemy
item unit mino/grunt 500 700 0 4 enemy
action luck -2 1 0 0 0 0 1 1
)") + rows);
        Step();
    }
    UnitModel& Unit(std::int32_t tag) { return *fight->UnitsController().GetUnitsWithTags({tag}).at(0); }
    void Kill(std::int32_t tag) { Unit(tag).Die(HurtType::UNDEFINED, {}); }
    void Tap(const Vec2& point) { fight->BattleTriggersController().CheckTapTriggers(point); }
    void EndPath(std::int32_t tag) { fight->ProcessEndOfPath(Unit(tag)); }
    float Fired() const { return fight->LuckFromActions(); }
};

TEST_F(BattleTriggersTest, FireWhenUnitsAreAtMarkersOrAwayFromThem) {
    constexpr Vec2 Away{500, 700}, At3{300, 300}, At4{700, 300};
    // Bit 1 arms the trigger from the start, 4 asks for all units, 8 for all markers and 16 for
    // each unit at the marker listed in its place. So with the units swapped 9 fires and 17
    // doesn't. A marker's reach of 100 excludes its edge and shrinks to 75 up and down.
    struct {
        const char* row;
        Vec2 unit3, unit4;
        bool fires;
    } const cases[] = {
        {"unit_on 0 1 1 3 4 ; 3 4 ;", Away, Away, false},
        {"unit_on 0 1 0 3 4 ; 3 4 ;", At3, Away, false},  // not armed
        {"unit_on 0 1 1 3 4 ; 3 4 ;", At3 + Vec2(99, 0), Away, true},
        {"unit_on 0 1 1 3 4 ; 3 4 ;", At3 + Vec2(100, 0), Away, false},
        {"unit_on 0 1 1 3 4 ; 3 4 ;", At3 + Vec2(0, 74), Away, true},
        {"unit_on 0 1 1 3 4 ; 3 4 ;", At3 + Vec2(0, 75), Away, false},
        {"unit_on 0 1 5 3 4 ; 3 4 ;", At3, Away, false},   // all units
        {"unit_on 0 1 5 3 4 ; 3 4 ;", At3, At3, true},     // at any marker
        {"unit_on 0 1 9 3 4 ; 3 4 ;", At3, At3, false},    // all markers
        {"unit_on 0 1 9 3 4 ; 3 4 ;", At4, At3, true},     //
        {"unit_on 0 1 17 3 4 ; 3 4 ;", At4, At3, false},   // respective
        {"unit_on 0 1 17 3 4 ; 3 4 ;", At3, Away, true},   //
        {"unit_off 0 1 1 3 ; 3 4 ;", At3, Away, true},     // nobody is at the other marker
        {"unit_off 0 1 1 3 4 ; 3 4 ;", At3, At4, false},   //
        {"unit_off 0 1 5 3 4 ; 3 4 ;", At3, Away, false},  // one is still there
        {"unit_off 0 1 5 3 4 ; 3 4 ;", Away, Away, true},  //
        {"unit_off 0 1 1 3 ; 8 ;", Away, Away, true},      // no such marker
    };
    for (const auto& test : cases) {
        // The trigger is armed when the units are where they belong.
        std::string row = std::string("trigger ") + test.row;
        StartTrigger(row + "\naction trigger -2 2 0 0 0 0 1 0 ;");
        // The start above may have fired the trigger already, at the places from the rows. So it
        // is reset, the units are moved, and just the luck gained from then on counts.
        fight->BattleTriggersController().ResetBattle();
        Unit(3).SetLevelPosition(test.unit3);
        Unit(4).SetLevelPosition(test.unit4);
        const float before = Fired();
        fight->BattleTriggersController().Init();
        fight->BattleTriggersController().UpdateTick();
        // A second tick shows that the trigger, lacking bit 2, doesn't fire again while the units
        // stay.
        fight->BattleTriggersController().UpdateTick();
        EXPECT_EQ(Fired() - before, test.fires) << row << " at " << test.unit3.x << ' ' << test.unit4.x;
    }
}

TEST_F(BattleTriggersTest, FireWhenUnitsDie) {
    // Bit 2 lets a trigger fire again, so 3 counts 1, 2, 3 over three deaths. With 5 it is silent
    // until both units are dead. The row that names 0 as the tag to call brings no luck.
    struct {
        const char* row;
        float afterFirst, afterBoth, afterThird;
    } const cases[] = {
        {"dead 0 1 1 3 4 ; ;", 1, 1, 1}, {"dead 0 1 3 3 4 ; ;", 1, 2, 3},  // each time
        {"dead 0 1 5 3 4 ; ;", 0, 1, 1},                                   // all
        {"dead 0 1 1 4 ; ;", 0, 1, 1},   {"dead 0 0 1 3 4 ; ;", 0, 0, 0},
    };
    for (const auto& test : cases) {
        StartTrigger(std::string("trigger ") + test.row);
        Kill(3);
        Step();
        EXPECT_EQ(Fired(), test.afterFirst) << test.row;
        Kill(4);
        Step();
        EXPECT_EQ(Fired(), test.afterBoth) << test.row;
        fight->UnitsController().CreateEnemy(Grunt(), {500, 600}, 0, 4, true);
        Kill(4);
        Step();
        EXPECT_EQ(Fired(), test.afterThird) << test.row << ": a unit that came later";
    }
}

TEST_F(BattleTriggersTest, AHeroCanDieTwice) {
    StartTrigger("trigger dead 0 1 3 9 ; ;");
    const UnitType& type = Grunt("respawn 1\naction recover ready");
    UnitModel& hero = fight->UnitsController().CreateHero(type, {500, 600}, false, 9, nullptr);
    // The two seconds at the end of a round leave time for the respawn; the second round begins by
    // checking that the same unit is alive again.
    for (const float deaths : {1, 2}) {
        Step(0.5f);
        ASSERT_FALSE(hero.Dead());
        hero.Die(HurtType::UNDEFINED, {});
        Step(2);
        EXPECT_EQ(Fired(), deaths);
    }
}

TEST_F(BattleTriggersTest, UnitsThatGetThroughArentDead) {
    for (const int mask : {1, 5}) {
        StartTrigger("trigger dead 0 1 " + std::to_string(mask) + " 3 ; ;");
        EndPath(3);
        // This gives the triggers a death to look at. With 5 all listed units are gone by now, yet
        // none of them has died.
        Kill(4);
        Step();
        EXPECT_EQ(Fired(), 0) << mask;
    }
}

TEST_F(BattleTriggersTest, FireWhenUnitsReachTheEndOfTheirPath) {
    StartTrigger("trigger end_path 0 1 5 3 4 ; ;");
    EndPath(3);
    EXPECT_EQ(Fired(), 0);
    EndPath(4);
    EXPECT_EQ(Fired(), 1);

    StartTrigger("trigger end_path 0 1 5 3 4 ; ;");
    Kill(3);
    Step();
    EndPath(4);
    EXPECT_EQ(Fired(), 1) << "the other one can't come any more";
}

TEST_F(BattleTriggersTest, FireByTaps) {
    StartTrigger(
        "trigger tap 0 1 3 3 ; ;\ntrigger tap 0 2 3 4 ; 4 ;\naction luck -2 2 0 0 0 0 10 1\n"
        "trigger tap 0 3 15 ; 3 ;\naction luck -2 3 0 0 0 0 100 1");
    Unit(3).SetLevelPosition({400, 600});
    Unit(4).SetLevelPosition({460, 600});
    const Vec2 touchPoint = Unit(3).Type().touchPt;
    // Unit 3 is touched within less than 50: 351 is 49 away and 350 is 50. Between the units the
    // nearer one takes the tap: 429 is 29 from unit 3 and 31 from unit 4. The last two points hit
    // markers, 790 being 90 from marker 4.
    struct {
        Vec2 point;
        float luck;
    } const taps[] = {
        {Vec2(351, 600) + touchPoint, 1},
        {Vec2(350, 600) + touchPoint, 0},
        {Vec2(429, 600) + touchPoint, 1},
        {Vec2(431, 600) + touchPoint, 10},
        {{790, 300}, 10},
        {{300, 300}, 100},
    };
    for (const auto& tap : taps) {
        const float before = Fired();
        Tap(tap.point);
        EXPECT_EQ(Fired() - before, tap.luck) << tap.point.x;
    }
}

TEST_F(BattleTriggersTest, ActionsArmAndDisarmThem) {
    StartTrigger(R"(
trigger tap 7 1 1 ; 3 ;
trigger unit_on 7 1 3 3 ; 3 ;
trigger hero_on 8 1 1 ; ;
action trigger -2 2 0 0 0 0 0 7 ;
action trigger -2 3 0 0 0 0 1 7 ;
)");
    Tap({300, 300});
    Tap({300, 300});
    EXPECT_EQ(Fired(), 1) << "only once";
    // Arming puts in another copy of the unit trigger. The two calls of tag 3 thus make three with
    // the first, and when unit 3 arrives luck goes from 2 to 5.
    CallScript(3);
    CallScript(2);
    Tap({300, 300});
    EXPECT_EQ(Fired(), 1);
    CallScript(3);
    Tap({300, 300});
    EXPECT_EQ(Fired(), 2);
    CallScript(2);
    Step();
    Unit(3).SetLevelPosition({300, 300});
    Step();
    EXPECT_EQ(Fired(), 5) << "nothing disarms unit triggers, of which there are three now";

    // A trigger that arms itself goes on, without an end.
    Engine::CapturedLog log;
    StartTrigger("trigger tap 7 2 1 ; 3 ;\naction trigger -2 2 1 0 0 0 1 7 ;");
    for (int i = 0; i < 3; ++i) Tap({300, 300});
    EXPECT_EQ(Fired(), 3);
    // The trigger armed by the last tap is still there, so 1000 more would make 1001.
    for (int i = 0; i < 1000; ++i) CallScript(2);
    EXPECT_NE(log.Take().find("A battle can't have more than 1000 triggers at a time"), std::string::npos);
}

}  // namespace
}  // namespace Qarn
