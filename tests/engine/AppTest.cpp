#include "engine/App.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/Time.h"
#include "engine/async/MainThread.h"
#include "engine/input/Keys.h"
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

// Shoots after every 0.43 seconds. A shot begins to fly in its OnStart and hits after 0.11 seconds, twice.
struct Shooter : Component {
    struct Shot : Component {
        void OnStart() override {
            Tween::Call(0.11f, this, [this] { shooter->hits.push_back(shooter->step); });
            StartRoutine(Fly(*shooter));
        }
        static Routine Fly(Shooter& shooter) {
            co_await Seconds(0.11f);
            shooter.hits.push_back(-shooter.step);
        }
        Shooter* shooter = nullptr;
    };

    void OnUpdate(float dt) override {
        if (dt == 0) return;
        ++step;
        if (step == pauseAt) Time::SetScale(0);
        if ((left -= dt) > 0) return;
        left = 0.43f;
        SceneObject::Create().Add<Shot>().shooter = this;
    }
    float left = 0;
    int step = 0, pauseAt = 0;
    std::vector<int> hits;
};

TEST(App, PlaysTheSameInStepsWhateverTheFramesAndTheSpeed) {
    std::vector<int> expected;
    for (const auto& [frame, scale] :
         {std::pair{1 / 60.0f, 1.0f}, {1 / 144.0f, 1.0f}, {0.07f, 1.0f}, {1 / 50.0f, 4.0f}}) {
        App app;
        const Shooter& shooter = SceneObject::Create().Add<Shooter>();
        Time::SetStep(1 / 60.0f);
        for (int i = 0; shooter.hits.size() < 20; ++i) {
            Time::SetScale(i % 7 == 3 ? 0 : scale);  // with pauses
            app.Step(frame);
        }
        if (expected.empty()) expected = {shooter.hits.begin(), shooter.hits.begin() + 20};
        EXPECT_TRUE(std::equal(expected.begin(), expected.end(), shooter.hits.begin())) << frame << " x " << scale;
    }
}

TEST(App, PlaysNoStepInAPause) {
    App app;
    Shooter& shooter = SceneObject::Create().Add<Shooter>();
    Time::SetStep(1 / 60.0f);
    app.Step(0.3f);  // more than a frame may play
    const int before = shooter.step;
    app.SetPaused(true);
    app.Step(0.1f);
    EXPECT_EQ(shooter.step, before);
    app.SetPaused(false);
    shooter.pauseAt = before + 3;
    app.Step(0.1f);
    EXPECT_EQ(shooter.step, shooter.pauseAt);
}

TEST(App, GivesAKeyToOneOfTheStepsOfAFrame) {
    struct Menu : Component {
        void OnUpdate(float) override { closed += Keys::WentDown(Key::Back); }
        int closed = 0;
    };
    App app;
    const Menu& menu = SceneObject::Create().Add<Menu>();
    Time::SetStep(0.1f);
    Keys::Press(Key::Back);
    app.Step(0.3f);
    EXPECT_EQ(menu.closed, 1);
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
