#include "engine/App.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/Time.h"
#include "engine/async/MainThread.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace Engine {
namespace {

std::string told;

struct Actor : Component {
    void OnStart() override { told += "start "; }
    void OnUpdate(float) override { told += "update "; }
    void OnLateUpdate(float) override { told += "late "; }
    void OnDestroy() override { told += "destroy "; }
};

Routine Play() {
    co_await NextFrame();
    told += "routine ";
    co_await EndOfFrame();
    told += "end ";
}

TEST(App, PlaysAFrameInOrder) {
    told.clear();
    App app;
    SceneObject& object = SceneObject::Create();
    Actor& actor = object.Add<Actor>();
    object.Add<Actor>().StartRoutine(Play());
    Tween::Call(0, [] { told += "tween "; });
    MainThread::Post([&] {
        told += "posted ";
        Destroy(actor);
    });
    app.Step(0.1f);
    EXPECT_EQ(told, "posted start start update update routine tween late late destroy end ");
}

TEST(App, CountsNoLongFrameInFullAndNoPause) {
    App app;
    Time::SetScale(4);
    app.Step(0.25f);
    app.Step(60);
    EXPECT_FLOAT_EQ(Time::RealDelta(), 1.0f / 3);
    EXPECT_FLOAT_EQ(Time::Delta(), 4.0f / 3);
    EXPECT_NEAR(Time::RealNow(), 0.25 + 1.0 / 3, 1e-6);
    EXPECT_NEAR(Time::Now(), 4 * Time::RealNow(), 1e-6);
    app.SetPaused(true);
    app.Step(0.25f);
    EXPECT_EQ(Time::RealDelta(), 0);
    app.SetPaused(false);
    app.Step(0.25f);
    EXPECT_EQ(Time::RealDelta(), 0.25f);
}

}  // namespace
}  // namespace Engine
