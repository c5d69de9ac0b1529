/*
 * Steps a flare through its delay, rise, steady phase and fade, and checks its brightness on the
 * way. A flare set to last holds its level until SetDie(), which lets the steady phase and the
 * fade run from there.
 */
#include "spells/FlareData.h"

#include <gtest/gtest.h>

#include "engine/App.h"

namespace Qarn {
namespace {

constexpr FlareSetup Torch{
    .timeDelay = 0.5f, .timeAttack = 0.25f, .timeConstant = 1, .timeDecay = 0.5f, .intensity = 2, .radius = 10};

void Wait(FlareData& flare, float seconds) {
    // A power of two, so the steps add up without rounding: 0.125 seconds are exactly 16 updates.
    constexpr float Step = 1 / 128.0f;
    for (float time = 0; time < seconds; time += Step) flare.Update(Step);
}

TEST(FlareData, RisesStaysAndFades) {
    FlareData flare(Torch, Engine::Vec2(0, 0));
    const struct {
        float seconds, intensity;
    } steps[] = {{0.5f, 0}, {0.125f, 1}, {0.125f, 2}, {1, 2}, {0.25f, 1}};
    for (const auto& step : steps) {
        Wait(flare, step.seconds);
        EXPECT_NEAR(flare.Intensity(), step.intensity, 0.05f);
    }
    EXPECT_FALSE(flare.IsOver());
    Wait(flare, 0.25f);
    EXPECT_TRUE(flare.IsOver());
}

TEST(FlareData, LastsUntilItsOwnerDies) {
    const Engine::App app({});
    auto& owner = Engine::SceneObject::Create();
    FlareData flare(Torch, owner);
    flare.SetAlways();
    Wait(flare, 10);
    EXPECT_EQ(flare.Intensity(), 2);
    owner.SetPosition({3, 4, 0});
    // Lets the flare take over the new position while its owner still exists.
    flare.Update(0.1f);
    DestroyNow(owner);
    flare.SetDie();
    // One second steady, then half of the 0.5 second fade: 2 has dropped to 1.
    Wait(flare, 1.25f);
    EXPECT_EQ(flare.Position(), Engine::Vec2(3, 4));
    EXPECT_NEAR(flare.Intensity(), 1, 0.05f);
    Wait(flare, 0.3f);
    EXPECT_TRUE(flare.IsOver());
}

TEST(FlareData, FadesFromWhatItHasReached) {
    FlareData flare(Torch, Engine::Vec2(0, 0));
    flare.SetAlways();
    // Halfway through the rise, at 1, so half of the fade leaves 0.5.
    Wait(flare, 0.625f);
    flare.SetDie();
    Wait(flare, 1.25f);
    EXPECT_NEAR(flare.Intensity(), 0.5f, 0.05f);
}

}  // namespace
}  // namespace Qarn
