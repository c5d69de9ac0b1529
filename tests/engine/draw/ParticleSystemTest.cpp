/*
 * Runs particle systems in an app with a fixed time step and counts their particles, or draws them
 * and checks the corners. The fixture switches the rate off, so that a test emits only what it
 * asks for, and counts how often the system reports its end. The last test builds a system from a
 * template file instead and follows one particle through motion, scale and colour.
 */
#include "engine/draw/ParticleSystem.h"

#include <gtest/gtest.h>

#include <limits>
#include <utility>

#include "engine/App.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

class ParticleSystemTest : public testing::Test {
protected:
    ParticleSystemTest() {
        particles_.settings.rate = 0;
        particles_.finished.Add([this] { ++finished_; });
    }
    // Runs the app for so many seconds at a frame rate.
    void Step(float seconds, int rate = 20) {
        // At the usual rate, 0.4 seconds are 8 frames of 0.05 seconds. A remaining fraction of a
        // frame is run as a whole one.
        for (int i = 0; i < seconds * rate; ++i) app_.Step(1.0f / rate);
    }

    App app_;
    // Has to stay below app_, since members are initialised in the order of their declaration and
    // the app must exist first.
    ParticleSystem& particles_ = SceneObject::Create().Add<ParticleSystem>();
    int finished_ = 0;
};

TEST_F(ParticleSystemTest, EndsWithItsLastParticle) {
    auto& settings = particles_.settings;
    settings.duration = 1;
    settings.lifetime = {0.5f, 0.5f};
    settings.rate = 10;
    settings.bursts = {{0.0f, 3}, {0.75f, 4}};
    Step(0.4f);
    EXPECT_EQ(particles_.Count(), 3 + 4);
    // Play changes nothing while the system still emits. At 0.9 seconds the burst of 3 has died,
    // and 4 from the second burst and 5 from the rate are left. A restart would give 3 + 5.
    particles_.Play();
    Step(0.5f);
    EXPECT_EQ(particles_.Count(), 4 + 5);
    Step(0.4f);
    EXPECT_FALSE(particles_.IsEmitting());
    EXPECT_EQ(finished_, 0);
    // Emission stops at 1 second, but the last particles live for another half. So the end isn't
    // reported at 1.3 seconds, but is at 1.6.
    Step(0.3f);
    EXPECT_EQ(finished_, 1);
    Step(1);
    EXPECT_EQ(finished_, 1);
    particles_.Play();
    Step(0.1f);
    EXPECT_EQ(particles_.Count(), 3 + 1);
}

TEST_F(ParticleSystemTest, LoopsUntilItIsStopped) {
    auto& settings = particles_.settings;
    settings.rate = 100;
    for (const bool loops : {true, false}) {
        settings.loops = loops;
        // An endless duration without loops must give the same steady number as short loops. Stop
        // only ends the emission, so half of the particles are left after half a second.
        settings.duration = loops ? 0.3f : std::numeric_limits<float>::infinity();
        particles_.Play();
        Step(20, 7);  // frames that are longer than several loops
        EXPECT_NEAR(particles_.Count(), 100, 1);
        particles_.Stop();
        Step(0.5f);
        EXPECT_NEAR(particles_.Count(), 50, 5);
        Step(0.6f);
        EXPECT_EQ(particles_.Count(), 0);
    }
    EXPECT_EQ(finished_, 2);
}

TEST_F(ParticleSystemTest, EveryFrameEndsWithAnySettings) {
    constexpr float Infinity = std::numeric_limits<float>::infinity();
    // The second rate is NaN, for which comparisons like < are false. With the third duration, a
    // frame of 0.1 seconds spans a billion durations, so the work of a frame must not grow with
    // their number.
    for (const auto& [rate, duration] : {std::pair{Infinity, 1.0f}, {Infinity - Infinity, 1.0f}, {10.0f, 1e-10f}}) {
        particles_.settings.rate = rate;
        particles_.settings.duration = duration;
        particles_.Play();
        app_.Step(0.1f);
        EXPECT_LE(particles_.Count(), 10'000);
    }
}

TEST(ParticleSystem, FollowsItsTemplate) {
    const TemporaryFolder folder;
    folder.Write("fx.txt", "page fx.texture 8 8\nspark 0 0 4 4  4 4  0 0  0.5 0.5  1  0 0 0 0\n");
    folder.Write("templates/Sparks.xml", R"(
        <template scale="2">
          <ParticleSystem sprite="fx/spark" rate="0" bursts="0: 1" lifetime="2" direction="90" speed="10 10"
                          gravity="0 -10" size="0.5" sizes="0, 1, 0" colors="#FF0000, #00FF0000"/>
        </template>)");
    App app({.contentFolder = folder.Path(), .artFolder = folder.Path()});
    for (const bool worldSpace : {false, true}) {
        auto& particles = Instantiate(Template::Require("Sparks")).Require<ParticleSystem>();
        particles.settings.worldSpace = worldSpace;
        for (int i = 0; i < 10; ++i) app.Step(0.1f);
        particles.Object().SetLocalPosition({100, 0, 0});
        Painter painter;
        particles.Draw(painter);
        ASSERT_EQ(painter.Vertices().size(), 4);
        const Vertex& low = painter.Vertices()[0];
        EXPECT_NEAR(low.position.x, worldSpace ? -2 : 98, 0.01f);
        // After 1 of 2 seconds it has risen by 10 - 10 / 2 = 5, which the template's scale
        // doubles. The sprite is 4 * 0.5 * 2 = 4 units large at the peak of its sizes, so its low
        // corner is 2 below the centre, at 8.
        EXPECT_NEAR(low.position.y, 2 * (10 - 5) - 2, 0.01f);
        EXPECT_NEAR(low.color.g, 128, 1);
        EXPECT_NEAR(low.color.a, 128, 1);
    }
}

}  // namespace
}  // namespace Engine
