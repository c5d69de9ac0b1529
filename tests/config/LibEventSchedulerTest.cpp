/*
 * Checks when events are open, visible or still to come, for a schedule that repeats and for one
 * with fixed dates. Times are given as hours since 1970, so that expected values can be worked out
 * by hand.
 */
#include "config/LibEventScheduler.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "support/CapturedLog.h"

namespace Qarn::GameConfigs {
namespace {

using Engine::DateTime, Engine::TimeSpan;

// Hours since 1970.
NetworkTime At(double hours) { return DateTime::FromUnixSeconds(0) + TimeSpan::FromHours(hours); }

TEST(LibEventSchedulerPeriodic, IsOpenDuringItsPartOfEachCycle) {
    LibEventSchedulerPeriodic event;  // open on the second of three days, and shown two hours before
    event.part = 1;
    event.total = 3;
    event.unit = TimeSpan::FromDays(1);
    event.timeBeforeVisible = TimeSpan::FromHours(2);
    struct Case {
        double hours;
        bool isVisible;
        double left, until;
        int generation;
    };
    // The event is open from hour 24 to 48 of every 72. Both ends are excluded: at exactly 24 and
    // 48 nothing is left and the generation is -1. At 60 the next opening is 96, so 36 hours
    // remain, and 5 * 72 + 36 lies in generation 5. Two hours ahead, at 22, it is still hidden.
    const Case cases[] = {{22, false, 0, 2, -1},         {23, true, 0, 1, -1},      {24, true, 0, 0, -1},
                          {36, true, 12, 0, 0},          {48, false, 0, 0, -1},     {60, false, 0, 36, -1},
                          {72 * 5 + 36, true, 12, 0, 5}, {72 * 5, false, 0, 24, -1}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.hours);
        EXPECT_EQ(event.IsVisible(At(c.hours)), c.isVisible);
        EXPECT_EQ(event.GetTimeLeft(At(c.hours)).TotalHours(), c.left);
        EXPECT_EQ(event.GetTimeUntil(At(c.hours)).TotalHours(), c.until);
        EXPECT_EQ(event.GetCurrentGeneration(At(c.hours)), c.generation);
    }
    event.timeBeforeVisible = TimeSpan::FromDays(2);
    EXPECT_TRUE(event.IsVisible(At(48))) << "the next one is announced when this one ends";

    const Engine::App app;
    Engine::CapturedLog log;
    // A time that isn't valid gives -2 and a message, unlike the -1 of a closed event.
    EXPECT_EQ(event.GetCurrentGeneration({}), -2);
    EXPECT_EQ(log.Take(), "Network time is not valid when accessing event scheduler\n");
    // A cycle of no parts must not be divided by. Such an event never opens.
    event.total = 0;
    EXPECT_FALSE(event.IsVisible(At(36)));
    EXPECT_LT(event.GetCurrentGeneration(At(36)), 0);
    EXPECT_EQ(event.GetTimeUntil(At(36)), TimeSpan::Max());
}

TEST(AssaultSchedule, IsOpenFromItsStartToItsEnd) {
    AssaultSchedule assault;
    assault.Load(ParseJson(R"({"Generation": 7, "StartDate": "1970-01-02T00:00:00Z", "EndDate": "1970-01-03T00:00:00Z",
        "ClearanceDate": "1970-01-03T12:00:00Z", "Affinity": "Moon"})"));
    EXPECT_EQ(assault.Affinity(), AffinityDomain::Moon);
    // The dates stand for hours 24, 48 and 60. Unlike the periodic event, this one is still
    // visible at the very moment it ends.
    EXPECT_TRUE(assault.IsVisible(At(48)));
    EXPECT_FALSE(assault.IsVisible(At(48.1)));
    EXPECT_EQ(assault.GetCurrentGeneration(At(30)), 7);
    EXPECT_EQ(assault.GetCurrentGeneration(At(50)), -1);
    EXPECT_EQ(assault.TimeUntil(At(20)).TotalHours(), 4);
    // Clearance runs on after the end, from 50 to 60.
    EXPECT_EQ(assault.ClearanceTimeLeft(At(50)).TotalHours(), 10);
    EXPECT_FALSE(assault.IsVisible({}));
}

}  // namespace
}  // namespace Qarn::GameConfigs
