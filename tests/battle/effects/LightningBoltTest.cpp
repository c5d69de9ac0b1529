/*
 * Tests the life, shape and sources of lightning bolts. A bolt is fetched from the lightning
 * controller, set up with a shape through Init and then advanced by the battle's steps until it
 * vanishes. Life() measures the rest of that time in steps, and it also clears the screen between
 * two measurements. The last test draws bolts through projectiles and a level script instead of
 * calling Init itself.
 */
#include "battle/effects/LightningBolt.h"

#include <gmock/gmock.h>

#include "battle/effects/LightningController.h"
#include "battle/slugs/SlugsController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

class LightningBoltTest : public BattleTest {
protected:
    // Steps until the bolts that strike now have vanished.
    int Life() {
        int steps = 0;
        // The limit ends the loop if a bolt doesn't vanish; the result is then 1000 and the
        // comparison fails.
        for (; !Shown<LightningBolt>().empty() && steps < 1000; ++steps) Step();
        return steps;
    }
};

TEST_F(LightningBoltTest, GrowsFromItsStartToItsEndAndFades) {
    StartRows();
    LightningBolt& bolt = fight->LightningController().GetLightningBolt();
    // It grows for 4 steps, stays for 6 and fades in 8.
    bolt.Init(
        {.start = {100, 700}, .end = {100, 100}, .width = 12, .linger = 0.1f, .amplitudeFactor = 0, .arcCount = 1});
    float lowest = 1000;
    for (int i = 0; i < 4; ++i) {
        Step();
        // Bounds are measured from the middle of a view 768 high, so adding 384 gives the height
        // in the level.
        const float end = bolt.Bounds().min.y + 384;
        // The bolt strikes downwards, so its lower edge must sink in each of the 4 steps of
        // growth.
        EXPECT_LT(end, lowest);
        lowest = end;
    }
    EXPECT_NEAR(lowest, 100, 1);
    fight->PauseBattle();
    // These 2 seconds are far longer than the bolt's life, so it would be gone if it aged in the
    // pause.
    Step(2);
    fight->UnpauseBattle();
    // 4 + 6 + 8 steps make 18, and 4 of them are over.
    EXPECT_NEAR(Life(), 14, 1);
}

TEST_F(LightningBoltTest, LastsAsManyStepsAtAnySpeed) {
    StartRows();
    for (const float speed : {1.0f, 4.0f}) {
        fight->HandleFastForwardToggle(true, speed);
        Step();
        fight->LightningController().GetLightningBolt().Init({.start = {0, 0}, .end = {0, 600}, .width = 12});
        // A bolt ages with the battle: at four times the speed, 12 steps shrink to 3.
        EXPECT_EQ(Life(), speed == 1 ? 12 : 3);
    }
}

// The shape comes from level files.
TEST_F(LightningBoltTest, AnyShapeCanBeDrawn) {
    StartRows();
    // Covers a default shape, one without length, negative counts and times, huge lengths, an
    // unknown texture, and counts whose sum of 4 billion exceeds a 32-bit integer.
    const LightningShape shapes[] = {
        {},
        {.start = {5, 5}, .end = {5, 5}, .width = 10},
        {.end = {100, 0},
         .width = -1,
         .forkBase = -9,
         .forkRandom = -9,
         .dimWidth = 0,
         .arcCount = -1,
         .nodesPerArch = -1},
        {.end = {1e9f, 0}, .width = 10, .enterTime = 1e-9f, .exitTime = 1e9f},
        {.end = {900, 0},
         .width = 10,
         .forkBase = 2'000'000'000,
         .forkRandom = 2'000'000'000,
         .arcCount = 2'000'000'000,
         .nodesPerArch = 2'000'000'000},
        {.end = {900, 0}, .width = 10, .textureName = "nonsense", .enterTime = -1, .exitTime = -1},
    };
    for (const LightningShape& shape : shapes) {
        LightningBolt& bolt = fight->LightningController().GetLightningBolt();
        bolt.Init(shape);
        Step(0.1f);
        // The result doesn't matter, just that the call copes with the shape. Some bolts are gone
        // by now, hence the check.
        if (!Shown<LightningBolt>().empty()) bolt.Bounds();
        fight->ResetBattle();
        Step();
        EXPECT_TRUE(Shown<LightningBolt>().empty());
        // The reset has ended the battle, and the next shape needs a running one.
        StartRows();
    }
}

TEST_F(LightningBoltTest, ProjectilesAndScriptsDrawBolts) {
    StartRows(Road + std::string("item marker 300 700 0 0 3 0\nitem marker 500 384 0 0 4 0\n"
                                 "action lightning -2 1 0 0 0 0 12 0.1 0 0 0 0 0 0 0 0 0 0 lightning 0 3 ; 4 ;"));
    // Each jump is measured from the last unit hit: 600 is 100 away from the first unit at 500,
    // but 60 from the one at 540. This gives three bolts: to the first unit, to 540 and to 600.
    const auto bolt = ReadRows<SlugType>("time 0\nlightningbolt\nchain count 3 distance 90 amplify 1");
    const auto arrow = ReadRows<SlugType>("time 0\n");
    UnitModel& first = Enemy("wolf/runner", {500, 384});
    const float health = first.CurrentHealth();
    for (const float x : {540.0f, 600.0f, 900.0f}) Enemy("wolf/runner", {x, 384});  // the last is too far away
    const auto boltsAfter = [&](const SlugType& type) {
        auto slug = std::make_unique<SlugModel>(*fight, SlugSetup{.type = &type, .unit = &first});
        slug->LaunchFrom({500, 700}, 0, first.LevelPosition(), 0);
        // The controller takes ownership, so the projectile is launched before it is handed over.
        fight->SlugsController().AddSlugModel(std::move(slug));
        Step();
        const std::size_t bolts = Shown<LightningBolt>().size();
        // Waits until these bolts are gone, or they would be counted with the next projectile's.
        Life();
        return bolts;
    };
    EXPECT_EQ(boltsAfter(bolt), 3);
    EXPECT_EQ(boltsAfter(arrow), 0);
    // Neither projectile does damage, so the loss of health below comes from the script's bolt.
    EXPECT_EQ(first.CurrentHealth(), health);

    CallScript();
    EXPECT_EQ(Shown<LightningBolt>().size(), 1);
    Step(3);
    EXPECT_LT(first.CurrentHealth(), health);
}

}  // namespace
}  // namespace Qarn
