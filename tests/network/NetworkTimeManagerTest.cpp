/*
 * Checks how the clock joins the server's timestamps with the time that passes on the device. Two
 * tests give it a lambda that reads a local variable, so they move time by hand and nothing has to
 * wait.
 */
#include "network/NetworkTimeManager.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using Engine::DateKind, Engine::DateTime, Engine::TimeSpan;

TEST(NetworkTimeManager, FollowsTheServerAndRunsOnBetweenItsAnswers) {
    TimeSpan deviceTime = TimeSpan::FromDays(3);
    NetworkTimeManager clock([&] { return deviceTime; });
    const DateTime noon(2024, 5, 1, 12);
    const auto expectTime = [&](double seconds) { EXPECT_EQ((clock.CurrentTime() - noon).TotalSeconds(), seconds); };
    const auto wait = [&](double seconds) { deviceTime += TimeSpan::FromSeconds(seconds); };

    clock.SetNetworkTimestamp(noon);
    expectTime(0);
    wait(1.5);
    expectTime(1.5);
    clock.SetNetworkTimestamp(noon);  // it took a second to arrive
    // The answer says noon when the clock already shows 1.5, and time must not run backwards. So
    // it stands at 1.5 until the new count passes it: 1 s later is too early, 2 s later shows 2.
    expectTime(1.5);
    wait(1);
    expectTime(1.5);
    wait(1);
    expectTime(2);
    clock.SetNetworkTimestamp(noon + TimeSpan::FromSeconds(3));
    expectTime(3);
    wait(8 * 3600);  // the device slept
    expectTime(8 * 3600 + 3);
    EXPECT_EQ(clock.CurrentTimeInSecondsSinceEpoch(), 1714564800 + 8 * 3600 + 3);
    EXPECT_EQ(clock.CurrentTime().Kind(), DateKind::Utc);
}

TEST(NetworkTimeManager, IgnoresDatesThatCanNotBeRight) {
    TimeSpan deviceTime;
    NetworkTimeManager clock([&] { return deviceTime; });
    const DateTime noon(2024, 5, 1, 12), last(9999, 12, 31, 23, 59, 59);
    clock.SetNetworkTimestamp(noon, TimeSpan::FromHours(8));  // the device slept before the answer arrived
    clock.SetNetworkTimestamp(last);
    EXPECT_FALSE(clock.TimeIsValid());

    clock.SetNetworkTimestamp(noon, TimeSpan::FromSeconds(45));
    clock.SetNetworkTimestamp(noon + TimeSpan::FromHours(1), TimeSpan::FromHours(8));
    clock.SetNetworkTimestamp(noon - TimeSpan::FromDays(1));
    clock.SetNetworkTimestamp(last);
    // If the date of the day before had been taken, the clock would stand still at noon. The 5
    // seconds show that it was dropped, and that the 45 seconds aren't added to the time.
    deviceTime += TimeSpan::FromSeconds(5);
    EXPECT_EQ(clock.CurrentTime(), noon + TimeSpan::FromSeconds(5));
}

TEST(NetworkTimeManager, HasNoTimeBeforeTheFirstAnswer) {
    const Engine::App app;
    Engine::CapturedLog log;
    EXPECT_EQ(NetworkTimeManager::Instance().CurrentTimeInSecondsSinceEpoch(), -62135596800);
    EXPECT_EQ(log.Take(), "Trying to get network time before any network communication is established!\n");
}

TEST(NetworkTimeManager, KeepsTheLower32BitsOfTheClanServersSeconds) {
    // The fraction is cut off, not rounded. Below, 2^31 is one more than a signed 32-bit number
    // can hold, so it wraps to -2^31.
    EXPECT_EQ(NetworkTimeManager::NanosecondsToSeconds(5'999'999'999), 5);
    EXPECT_EQ(NetworkTimeManager::NanosecondsToSeconds((1LL << 31) * 1'000'000'000), -(1LL << 31));
}

}  // namespace
}  // namespace Qarn
