/*
 * Drives an App by hand through Step() and checks the order of events in a frame, fixed time
 * steps, pauses, shutdown and restart. Time, Tween, Keys and the other services are reached
 * through static functions, so each test creates its App before it uses them. Components note what
 * happens to them in a shared string, a list or a counter, which the test compares after stepping
 * or after the App is gone.
 */
#include "engine/App.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <exception>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/async/MainThread.h"
#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Audio.h"
#include "engine/text/Language.h"
#include "engine/tween/Tween.h"

namespace Engine {
namespace {

// Shared by Actor and Play(), so a test has to clear it before it starts.
std::string events;

struct Actor : Component {
    void OnStart() override { events += "start "; }
    void OnUpdate(float) override { events += "update "; }
    void OnLateUpdate(float) override { events += "late "; }
    void OnDestroy() override { events += "destroy "; }
};

Routine Play() {
    co_await NextFrame();
    events += "routine ";
    co_await EndOfFrame();
    events += "end ";
}

TEST(App, RunsAFrameInOrder) {
    events.clear();
    App app;
    SceneObject& object = SceneObject::Create();
    Actor& actor = object.Add<Actor>();
    object.Add<Actor>().StartRoutine(Play());
    Tween::Call(0, [] { events += "tween "; });
    MainThread::Post([&] {
        events += "posted ";
        // Destroy() takes effect late: this actor still starts and updates in the same frame, and
        // its OnDestroy comes after all late updates but before routines waiting for EndOfFrame go
        // on.
        Destroy(actor);
    });
    app.Step(0.1f);
    EXPECT_EQ(events, "posted start start update update routine tween late late destroy end ");
}

// Shoots every 0.43 seconds. Each shot records two hits, 0.11 seconds after its OnStart.
struct Shooter : Component {
    struct Shot : Component {
        void OnStart() override {
            // The tween notes the step as a positive number and the routine as a negative one, so
            // a single list shows when and in which order both came.
            Tween::Call(0.11f, this, [this] { shooter->hits.push_back(shooter->step); });
            StartRoutine(Fly(*shooter));
        }
        // Being static, the coroutine holds a reference to the shooter and no pointer to the Shot.
        static Routine Fly(Shooter& shooter) {
            co_await Seconds(0.11f);
            shooter.hits.push_back(-shooter.step);
        }
        Shooter* shooter = nullptr;
    };

    void OnUpdate(float dt) override {
        if (dt == 0) return;
        ++step;
        // The first counted step is 1, so a pauseAt of 0 never pauses.
        if (step == pauseAt) Time::SetScale(0);
        if ((left -= dt) > 0) return;
        // Set anew instead of added to, so the interval is rounded up to whole steps: 0.43 s at
        // 1/60 s is 25.8, thus 26 steps.
        left = 0.43f;
        // The shooter is set after Add() returns, which is early enough because OnStart runs
        // later, during a step.
        SceneObject::Create().Add<Shot>().shooter = this;
    }
    float left = 0;
    int step = 0, pauseAt = 0;
    std::vector<int> hits;
};

TEST(App, StepsGiveTheSameResultAtAnyFrameRateAndSpeed) {
    std::vector<int> expected;
    for (const auto& [frame, scale] :
         {std::pair{1 / 60.0f, 1.0f}, {1 / 144.0f, 1.0f}, {0.07f, 1.0f}, {1 / 50.0f, 4.0f}}) {
        App app;
        const Shooter& shooter = SceneObject::Create().Add<Shooter>();
        Time::SetStep(1 / 60.0f);
        // Every seventh frame has scale 0. One frame may run several steps and add more hits than
        // needed, so only the first 20 are compared, with the first combination as the standard.
        for (int i = 0; shooter.hits.size() < 20; ++i) {
            Time::SetScale(i % 7 == 3 ? 0 : scale);  // with pauses
            app.Step(frame);
        }
        if (expected.empty()) expected = {shooter.hits.begin(), shooter.hits.begin() + 20};
        EXPECT_TRUE(std::equal(expected.begin(), expected.end(), shooter.hits.begin())) << frame << " x " << scale;
    }
}

TEST(App, RunsNoStepWhilePaused) {
    App app;
    Shooter& shooter = SceneObject::Create().Add<Shooter>();
    Time::SetStep(1 / 60.0f);
    app.Step(0.3f);  // more than the maximum number of steps
    const int before = shooter.step;
    app.SetPaused(true);
    app.Step(0.1f);
    EXPECT_EQ(shooter.step, before);
    app.SetPaused(false);
    // 0.1 s has room for six steps, but the third sets the scale to 0, and the count must stay
    // there.
    shooter.pauseAt = before + 3;
    app.Step(0.1f);
    EXPECT_EQ(shooter.step, shooter.pauseAt);
}

TEST(App, AKeyIsPressedInOnlyOneStepOfAFrame) {
    struct Menu : Component {
        void OnUpdate(float) override { closed += Keys::WentDown(Key::Back); }
        int closed = 0;
    };
    App app;
    const Menu& menu = SceneObject::Create().Add<Menu>();
    Time::SetStep(0.1f);
    Keys::Press(Key::Back);
    // Covers several steps of 0.1 s, and closed would exceed 1 if more than one of them saw the
    // key go down.
    app.Step(0.3f);
    EXPECT_EQ(menu.closed, 1);
}

TEST(App, LimitsLongFramesAndIgnoresPauses) {
    App app;
    Time::SetScale(4);
    app.Step(0.25f);
    // Counts as 1/3 s only, or 4/3 s at scale 4, so RealNow() reaches about 0.583.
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

// Uses what components and services often use when they are destroyed.
void UseEngine(int* uses) {
    Time::SetScale(1);
    Settings::SetInt("key", 1);
    Keys::SetReceiver(nullptr);
    Audio::StopMusic(0);
    EXPECT_EQ(Language::Translate("key"), "key");
    EXPECT_FALSE(Assets::Find<Texture>("missing"));
    Workers::Run([] {});
    // Would add 1000 if it ever ran, which the final count rules out.
    Tween::Call(0, [uses] { *uses += 1000; });
    ++*uses;
}

struct Service {
    explicit Service(int* uses) : uses(uses) {}
    ~Service();
    int* uses;
};

struct Visitor : Component {
    void OnDestroy() override {
        UseEngine(uses);
        // Visitor and Service keep creating each other during shutdown, and each adds one use. The
        // visitors get the odd counts: the one that reaches 9 still adds a service, which makes 10
        // and creates the last visitor, which makes 11 and stops.
        if (*uses < 10) App::Own(std::make_shared<Service>(uses));
    }
    int* uses = nullptr;
};

Service::~Service() {
    UseEngine(uses);
    SceneObject::Create().Add<Visitor>().uses = uses;
}

TEST(App, CanBeUsedUntilTheLastObjectIsDestroyed) {
    int uses = 0;
    std::string errors;
    const ErrorReporter before =
        SetErrorReporter([&](std::exception_ptr error) { errors += MessageOf(std::move(error)) + '\n'; });
    {
        // The inner block ends the App while the reporter, which refers to errors, is still set.
        App app;
        SceneObject::Create().Add<Visitor>().uses = &uses;
    }
    SetErrorReporter(before);
    EXPECT_EQ(errors, "");
    EXPECT_EQ(uses, 11);
}

TEST(App, StartsWithoutStateOfThePreviousApp) {
    int calls = 0;
    for (int run = 0; run < 2; ++run) {
        App app;
        app.Step(0.1f);
        EXPECT_EQ(calls, 0);
        EXPECT_EQ(Time::Frame(), 1);
        EXPECT_EQ(Time::Delta(), 0.1f);
        EXPECT_EQ(Screen::Width(), 1280);
        EXPECT_FALSE(Settings::Has("key"));
        EXPECT_FALSE(Keys::WentDown(Key::Back));
        EXPECT_EQ(Language::SizeFactor(), 1);
        EXPECT_FALSE(App::IsQuitting());

        // Nothing steps this App again, so these calls could only show up in the second run, if
        // they outlived their App. The settings below would show there too: a kept scale of 2
        // would make Delta() 0.2.
        MainThread::Post([&] { ++calls; });
        Tween::Call(0, [&] { ++calls; });
        Touches::Pressed().Add([&](Touch&) { ++calls; });
        Touches::Press(0, {1, 1});
        Keys::Press(Key::Back);
        Time::SetScale(2);
        Time::SetStep(0.01f);
        Screen::Set(10, 10);
        Settings::SetInt("key", 1);
        Language::Set(nullptr, 2, {});
        App::Quit();
    }
}

}  // namespace
}  // namespace Engine
