/*
 * Runs the app in frames of an eighth of a second and checks when CoroutinesManager calls the
 * callbacks of an interval. Callbacks count their calls or add words to a shared log, which shows
 * their order as well.
 */
#include "shell/timing/CoroutinesManager.h"

#include <gtest/gtest.h>

#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/App.h"
#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {
namespace {

using enum CoroutineIntervalId;
using Callback = CoroutinesManager::Callback;

class CoroutinesManagerTest : public testing::Test {
protected:
    Callback Log(std::string word) {
        return [this, word = std::move(word)] { log_ += word; };
    }
    // Runs the app for some time, and returns what was logged.
    std::string LogAfter(float seconds) {
        // 0.125 is exact in binary, so times add up without rounding errors and one second is
        // exactly 8 frames.
        for (auto frames = std::lround(seconds * 8); frames > 0; --frames) app_.Step(0.125f);
        return std::exchange(log_, "");
    }

    Engine::App app_;
    CoroutinesManager& manager_ = Engine::SceneObject::Create().Add<CoroutinesManager>();
    std::string log_;
};

TEST_F(CoroutinesManagerTest, EachIntervalHasItsPeriod) {
    struct Case {
        CoroutineIntervalId intervalId;
        int expected;
        int ticks = 0;
    } cases[] = {{OneSecond, 300},   {FiveSeconds, 60},          {HalfSecond, 600},
                 {FiveMinutes, 1},   {ZeroPointTwoSecond, 1200},  // each second frame here
                 {ThirtySeconds, 10}};
    // The expected counts cover 300 seconds. The interval of 0.2 seconds is over only at the
    // second frame, after 0.25 seconds, and the rest isn't carried over: 300 / 0.25 = 1200 calls,
    // not 1500.
    for (Case& test : cases) manager_.Register(test.intervalId, [&test] { ++test.ticks; });
    LogAfter(150);
    // The second half must count as much as the first, so the intervals follow real time and not
    // the scaled time.
    Engine::Time::SetScale(0);  // a battle is paused
    LogAfter(150);
    for (const Case& test : cases) EXPECT_EQ(test.ticks, test.expected) << Engine::Enum::Name(test.intervalId);
}

TEST_F(CoroutinesManagerTest, ChangesTakeEffectAtTheNextTick) {
    const Callback twice = Log("twice "), other = Log("other ");
    manager_.Register(OneSecond, twice);
    manager_.Register(OneSecond, [&] {
        manager_.Unregister(OneSecond, twice);
        manager_.Unregister(OneSecond, other);
        manager_.Register(OneSecond, Log("new "));
    });
    manager_.Register(OneSecond, twice);
    manager_.Register(OneSecond, other);
    // The changes made by the second callback don't touch the tick in progress, so even the
    // removed callbacks still run.
    EXPECT_EQ(LogAfter(1), "twice twice other ");
    // Unregister took away one of the two registrations of twice, not both.
    EXPECT_EQ(LogAfter(1), "twice new ");
    // It was not registered for this interval, which must do no harm.
    manager_.Unregister(FiveSeconds, twice);
}

TEST_F(CoroutinesManagerTest, CallsTheOthersIfACallbackThrows) {
    const auto before = Engine::SetErrorReporter([this](std::exception_ptr) { log_ += "fault "; });
    manager_.Register(OneSecond, [] { throw std::runtime_error("broken"); });
    manager_.Register(OneSecond, Log("tick "));
    // The callback that throws stays registered, so it fails again at the second tick.
    EXPECT_EQ(LogAfter(2), "fault tick fault tick ");
    // The reporter is shared by the whole program and this one uses the fixture, so it must be
    // replaced before the test ends.
    Engine::SetErrorReporter(before);
}

}  // namespace
}  // namespace Qarn
