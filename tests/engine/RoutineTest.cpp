/*
 * Runs routines on a component of an app and steps the frames by hand, mostly comparing a log that
 * routines, callbacks and destructors write to in turn. A routine runs at once up to its first
 * wait; frames, promises or other routines then carry it on. Routines get what they need as
 * parameters, since a coroutine keeps its parameters but not the captures of its lambda. The later
 * tests end routines from outside, from within and from destructors.
 */
#include "engine/async/Routine.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "engine/App.h"
#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

struct Actor : Component {
    void OnUpdate(float) override { log += "update "; }
    void OnLateUpdate(float) override { log += "late "; }
    std::string log;
};

class RoutineTest : public testing::Test {
protected:
    App app;
    Actor& actor = SceneObject::Create("Actor").Add<Actor>();
    std::string& log = actor.log;
};

TEST_F(RoutineTest, WaitsForPointsOfAFrame) {
    auto play = [](std::string& log) -> Routine {
        log += "begin ";
        co_await NextFrame();
        log += "next ";
        co_await EndOfFrame();
        log += "end ";
        // This end of a frame has just been reached, so the second wait lasts until the end of the
        // next frame.
        co_await EndOfFrame();
        log += "end ";
    };
    actor.StartRoutine(play(log));
    app.Step(0.1f);
    app.Step(0.1f);
    EXPECT_EQ(log, "begin update next late end update late end ");
}

TEST_F(RoutineTest, WaitsForGameTimeOrRealTime) {
    int played = 0, passed = 0;
    auto count = [](int& seconds, bool real) -> Routine {
        while (true) {
            if (real) {
                co_await RealSeconds(0.5);
            } else {
                co_await Seconds(0.5);
            }
            ++seconds;
        }
    };
    actor.StartRoutine(count(played, false));
    actor.StartRoutine(count(passed, true));
    struct Case {
        float scale;
        int played, passed;
    };
    // The counts are running totals. Each case steps 2 * 0.25 = 0.5 real seconds, which adds one
    // to `passed`. At scale 2 that is a whole game second, so `played` goes from 1 to 3, and at
    // scale 0 it stays there.
    for (Case c : {Case{1, 1, 1}, Case{2, 3, 2}, Case{0, 3, 3}}) {
        Time::SetScale(c.scale);
        for (int i = 0; i < 2; ++i) app.Step(0.25f);
        EXPECT_EQ(played, c.played) << "time scale " << c.scale;
        EXPECT_EQ(passed, c.passed) << "time scale " << c.scale;
    }
}

Routine Inner(Promise<int> number, std::string& log) {
    log += std::to_string(co_await number) + " ";
    throw std::runtime_error("inner fell");
}

TEST_F(RoutineTest, AwaitsOtherRoutinesAndCatchesTheirErrors) {
    Promise<int> number;
    auto outer = [](Promise<int> number, std::string& log) -> Routine {
        try {
            co_await Inner(number, log);
        } catch (const std::runtime_error& error) {
            log += error.what();
        }
    };
    Ref<RoutineRun> run = actor.StartRoutine(outer(number, log));
    EXPECT_TRUE(run);
    // Resolve continues Inner, whose error passes through the co_await into the catch of `outer`.
    // All of this ends before Resolve returns, so the Ref is empty without a Step.
    number.Resolve(5);
    EXPECT_EQ(log, "5 inner fell");
    EXPECT_FALSE(run);
}

TEST_F(RoutineTest, ReportsUncaughtErrors) {
    std::string reported;
    // The reporter writes to a local variable, so the former one has to be put back before the
    // test ends.
    auto before = SetErrorReporter([&](std::exception_ptr error) { reported = MessageOf(error); });
    actor.StartRoutine(Inner(Promise<int>::Resolved(1), log));
    SetErrorReporter(before);
    EXPECT_EQ(reported, "inner fell");
}

// As a local variable of a routine, it shows when the routine's frame is freed.
struct Witness {
    explicit Witness(std::string& log) : log(log) {}
    ~Witness() { log += "freed "; }
    std::string& log;
};

TEST_F(RoutineTest, EndsWithItsComponent) {
    std::string seen;
    Promise<> door;
    auto wait = [](Promise<> door, std::string& seen) -> Routine {
        Witness witness(seen);
        co_await door;
        seen += "went on into a dead component ";
    };
    actor.StartRoutine(wait(door, seen));
    DestroyNow(actor.Object());
    EXPECT_EQ(seen, "freed ");
    door.Resolve();
    EXPECT_EQ(seen, "freed ");
}

TEST_F(RoutineTest, MayDestroyItsOwnComponent) {
    std::string seen;
    auto leave = [](Actor& actor, std::string& seen) -> Routine {
        Witness witness(seen);
        co_await NextFrame();
        // The frame of a running routine can't be freed here. The routine goes on to its next
        // co_await, which never returns.
        DestroyNow(actor.Object());
        seen += "last words ";
        co_await NextFrame();
        seen += "too much ";
    };
    actor.StartRoutine(leave(actor, seen));
    app.Step(0.1f);
    app.Step(0.1f);
    EXPECT_EQ(seen, "last words freed ");
}

TEST_F(RoutineTest, StopsBeforeAnyFurtherWaitReturns) {
    const auto nothing = []() -> Routine { co_return; };
    const auto stopWithin = [](Actor& actor) -> Routine {
        actor.StopRoutines();
        co_return;
    };
    const auto play = [](int wait, Actor& actor, auto nothing, auto stopWithin) -> Routine {
        Witness witness(actor.log);
        co_await NextFrame();
        if (wait == 3) co_await stopWithin(actor);
        // From here the routine may only run up to its next co_await. Cases 0 to 2 await something
        // already finished, which would otherwise let them go on at once. Case 3 was stopped by
        // the inner routine and must not even get here.
        actor.StopRoutines();
        if (wait == 0) co_await Promise<>::Resolved();
        if (wait == 1) co_await Promise<>::Resolved().WhenSettled();
        if (wait == 2) co_await nothing();
        actor.log += "went on ";
    };
    for (int wait = 0; wait < 4; ++wait) {
        actor.StartRoutine(play(wait, actor, nothing, stopWithin));
        log.clear();
        app.Step(0.1f);
        EXPECT_EQ(log, "update freed late ") << wait;
    }
}

struct Stopper {
    explicit Stopper(Ref<RoutineRun>& run) : run(run) {}
    ~Stopper() {
        if (run) run->Stop();
    }
    Ref<RoutineRun>& run;
};

TEST_F(RoutineTest, MayBeStoppedByDestructorsOfItsVariables) {
    const auto play = [](std::unique_ptr<Stopper>) -> Routine { co_await NextFrame(); };
    Ref<RoutineRun> run;
    // The routine owns the Stopper through its parameter, so the end of the routine may call Stop
    // on the very run that is ending.
    run = actor.StartRoutine(play(std::make_unique<Stopper>(run)));
    EXPECT_TRUE(run);
    app.Step(0.1f);
    EXPECT_FALSE(run);
}

TEST_F(RoutineTest, ToleratesRoundingErrorsOfFrameTimes) {
    const auto wait = [](bool& over) -> Routine {
        co_await Seconds(1);
        over = true;
    };
    bool over = false;
    actor.StartRoutine(wait(over));
    // 0.01f is slightly less than 0.01, so a hundred of them make about 0.99999998 seconds, and
    // the wait has to forgive the rest.
    for (int i = 0; i < 100; ++i) app.Step(0.01f);
    EXPECT_TRUE(over);
}

}  // namespace
}  // namespace Engine
