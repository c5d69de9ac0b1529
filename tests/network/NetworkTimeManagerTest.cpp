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
    clock.SetNetworkTimestamp(noon);  // a slow answer
    wait(1);
    expectTime(1.5);
    wait(1);
    expectTime(2);
    wait(8 * 3600);  // the device slept
    expectTime(8 * 3600 + 2);

    // The server's clock is a year ahead, and gets corrected.
    clock.SetNetworkTimestamp(noon + TimeSpan::FromDays(365));
    expectTime(365 * 86400);
    clock.SetNetworkTimestamp(noon);
    expectTime(0);
    wait(1);
    expectTime(1);
    EXPECT_EQ(clock.CurrentTimeInSecondsSinceEpoch(), 1714564801);
    EXPECT_EQ(clock.CurrentTime().Kind(), DateKind::Utc);
}

TEST(NetworkTimeManager, HasNoTimeBeforeTheFirstAnswer) {
    const Engine::App app;
    Engine::CapturedLog log;
    EXPECT_EQ(NetworkTimeManager::Instance().CurrentTimeInSecondsSinceEpoch(), -62135596800);
    EXPECT_EQ(log.Take(), "Trying to get network time before any network communication is established!\n");
}

TEST(NetworkTimeManager, KeepsTheLower32BitsOfTheClanServersSeconds) {
    EXPECT_EQ(NetworkTimeManager::NanosecondsToSeconds(5'999'999'999), 5);
    EXPECT_EQ(NetworkTimeManager::NanosecondsToSeconds((1LL << 31) * 1'000'000'000), -(1LL << 31));
}

}  // namespace
}  // namespace Qarn
