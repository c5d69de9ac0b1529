/*
 * Checks the arithmetic of TimeSpan, and the calendar, time zones and text formats of DateTime.
 * Both count ticks of 100 nanoseconds. Arithmetic and constructors throw when a result is out of
 * range, while parsing returns an empty optional for text it can't read. Tests with fixed local
 * times create a Zone first, so they don't depend on the zone of the machine.
 */
#include "engine/base/DateTime.h"

#include <gtest/gtest.h>

#include <cmath>

#include "support/Zone.h"

namespace Engine {
namespace {

// POSIX zone rules give the offset from local time to UTC, so CET-1 is one hour ahead of UTC.
// M3.5.0 is the last Sunday of March, at 2:00 unless a time follows the slash.
constexpr const char* Berlin = "CET-1CEST,M3.5.0,M10.5.0/3";
constexpr const char* NewYork = "EST5EDT,M3.2.0,M11.1.0";
constexpr const char* Kathmandu = "NPT-5:45";

TEST(TimeSpan, CountsUnitsAndTotals) {
    const TimeSpan span = TimeSpan::FromDays(1.5) + TimeSpan::FromMilliseconds(61'002);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 12);
    EXPECT_EQ(span.Minutes(), 1);
    EXPECT_EQ(span.Seconds(), 1);
    EXPECT_EQ(span.Milliseconds(), 2);
    EXPECT_EQ((-span).Hours(), -12);
    EXPECT_DOUBLE_EQ(span.TotalHours(), 36 + 61.002 / 3600);
}

TEST(TimeSpan, RoundsToMillisecondsAwayFromZero) {
    // Halves move away from zero on both sides, so 2.5 gives 3 and -2.5 gives -3.
    for (auto [milliseconds, whole] : {std::pair(2.5, 3), {-2.5, -3}, {0.4, 0}, {-0.6, -1}}) {
        EXPECT_EQ(TimeSpan::FromMilliseconds(milliseconds).TotalMilliseconds(), whole) << milliseconds;
    }
    // 0.1f is slightly more than 0.1, and rounding to whole milliseconds removes the excess.
    EXPECT_EQ(TimeSpan::FromSeconds(0.1f).Ticks(), TimeSpan::TicksPerSecond / 10);
}

TEST(TimeSpan, ThrowsWhenItOverflows) {
    // 1e15 ms are 1e19 ticks, more than the 9.2e18 that 64 signed bits can hold.
    EXPECT_THROW(TimeSpan::FromMilliseconds(1e15), std::overflow_error);
    EXPECT_THROW(TimeSpan::FromDays(NAN), std::overflow_error);
    EXPECT_THROW(TimeSpan::Max() + TimeSpan(1), std::overflow_error);
    // The lowest value has no positive counterpart in two's complement.
    EXPECT_THROW(-TimeSpan::Min(), std::overflow_error);
    EXPECT_THROW(TimeSpan::Max() * 2, std::overflow_error);
}

TEST(DateTime, KnowsTheCalendar) {
    const DateTime date(2024, 2, 29, 23, 59, 59);
    EXPECT_EQ(date.Ticks(), 638'448'479'990'000'000);
    // Days count from Sunday as 0, so 4 is a Thursday.
    EXPECT_EQ(date.DayOfWeek(), 4);
    const DateTime next = date + TimeSpan::FromSeconds(1);
    EXPECT_EQ(next, DateTime(2024, 3, 1));
    EXPECT_EQ(date.Date(), DateTime(2024, 2, 29));
    EXPECT_EQ(next - date, TimeSpan::FromSeconds(1));
    // February has no 31st, so the day is reduced to the 29th, while the time of 6:00 stays.
    EXPECT_EQ(DateTime(2023, 12, 31, 6).AddMonths(2), date.Date() + TimeSpan::FromHours(6));
    EXPECT_EQ(DateTime(2024, 1, 15).AddMonths(-1), DateTime(2023, 12, 15));

    EXPECT_EQ(DateTime::FromUnixSeconds(1'714'566'600), DateTime(2024, 5, 1, 12, 30));
    EXPECT_EQ(DateTime().UnixSeconds(), -62'135'596'800);

    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
    EXPECT_THROW(DateTime(2024, 1, 1, 24), std::out_of_range);
    EXPECT_THROW(DateTime() - TimeSpan(1), std::out_of_range);
    EXPECT_THROW(DateTime(9999, 12, 1).AddMonths(1), std::out_of_range);
}

TEST(DateTime, ConvertsAroundDaylightSavingChanges) {
    struct Case {
        const char* zone;
        DateTime utc, local;
    };
    for (const auto& [zone, utc, local] : {
             // The pairs lie on both sides of each clock change. The local hour that occurs twice
             // in autumn is left out, because it has no single UTC time to convert back to.
             Case{Berlin, {2024, 3, 31, 0, 59}, {2024, 3, 31, 1, 59}},
             Case{Berlin, {2024, 3, 31, 1, 0}, {2024, 3, 31, 3, 0}},
             Case{Berlin, {2024, 10, 26, 23, 59}, {2024, 10, 27, 1, 59}},
             Case{Berlin, {2024, 10, 27, 2, 0}, {2024, 10, 27, 3, 0}},
             Case{NewYork, {2024, 3, 10, 6, 59}, {2024, 3, 10, 1, 59}},
             Case{NewYork, {2024, 3, 10, 7, 0}, {2024, 3, 10, 3, 0}},
             Case{NewYork, {2024, 11, 3, 4, 59}, {2024, 11, 3, 0, 59}},
             Case{NewYork, {2024, 11, 3, 7, 0}, {2024, 11, 3, 2, 0}},
             Case{Kathmandu, {2024, 12, 31, 20, 0}, {2025, 1, 1, 1, 45}},
         }) {
        const Zone here(zone);
        // The first 16 characters reach to the minute and leave out the zone suffix, which differs
        // between the two kinds.
        EXPECT_EQ(utc.ToLocal().ToText().substr(0, 16), local.ToText().substr(0, 16)) << zone;
        EXPECT_EQ(local.ToUtc().ToText().substr(0, 16), utc.ToText().substr(0, 16)) << zone;
    }
}

// The player may travel while the game is open.
TEST(DateTime, FollowsTheDeviceToAnotherZone) {
    const Zone home(Berlin);
    const DateTime noon(2024, 5, 1, 12, 0, 0, DateKind::Utc);
    EXPECT_EQ(noon.ToLocal().TimeOfDay().Hours(), 14);
    // Changes the zone while the program runs, so ToLocal() must not keep an earlier one: 12:00
    // plus 5:45 is 17:45.
    setenv("TZ", Kathmandu, 1);
    EXPECT_EQ(noon.ToLocal().TimeOfDay().Hours(), 17);
}

TEST(DateTime, IsWrittenAndReadBack) {
    const Zone here(NewYork);
    // The last tick shows that the seventh decimal survives writing and reading.
    const DateTime date(638'501'634'000'000'001);
    for (auto [kind, text] : {std::pair(DateKind::None, "2024-05-01T12:30:00.0000001"),
                              {DateKind::Utc, "2024-05-01T12:30:00.0000001Z"},
                              {DateKind::Local, "2024-05-01T12:30:00.0000001-04:00"}}) {
        EXPECT_EQ(date.WithKind(kind).ToText(), text);
        const auto read = DateTime::Parse(text);
        ASSERT_TRUE(read) << text;
        EXPECT_EQ(*read, date);
        // Checked separately, since the comparison above holds between dates of different kinds.
        EXPECT_EQ(read->Kind(), kind);
    }
}

TEST(DateTime, ReadsCommonFormats) {
    // Text without a zone is kept as it is. An offset is subtracted, so 12:30 at +0530 is 7:00
    // UTC, and digits after the seventh decimal are cut, not rounded.
    for (auto [text, utc] : {std::pair("2024-05-01", "2024-05-01T00:00:00.0000000"),
                             {" 2024-05-01 12:30 ", "2024-05-01T12:30:00.0000000"},
                             {"2024-05-01T12:30:05.25Z", "2024-05-01T12:30:05.2500000Z"},
                             {"2024-05-01T12:30:05.123456789Z", "2024-05-01T12:30:05.1234567Z"},
                             {"2024-05-01T12:30:05+0530", "2024-05-01T07:00:05.0000000Z"},
                             {"2024-05-01T12:30-03", "2024-05-01T15:30:00.0000000Z"}}) {
        const auto read = DateTime::Parse(text);
        ASSERT_TRUE(read) << text;
        // Text with an offset is read as local time of this machine, so it goes back to UTC to
        // give the same result everywhere.
        EXPECT_EQ((read->Kind() == DateKind::Local ? read->ToUtc() : *read).ToText(), utc);
    }
    for (const char* wrong : {"", "2024-5-1", "2024-02-30", "2024-05-01T", "2024-05-01T25:00", "2024-05-01T12:30:00X",
                              "20240501", "+024-05-01", "05/01/2024", "2024-05-0T.1"}) {
        EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
    }
}

TEST(DateTime, KeepsTheUnsetDateInEveryTimeZone) {
    for (const char* zone : {"UTC", Berlin, NewYork, Kathmandu}) {
        const Zone here(zone);
        for (DateKind kind : {DateKind::None, DateKind::Utc, DateKind::Local}) {
            // The unset date is the earliest one. Shifting it to New York would leave the valid
            // range and throw, and shifting it to Kathmandu would make it look set, so conversions
            // have to leave it unset.
            const DateTime unset = DateTime().WithKind(kind);
            EXPECT_FALSE(unset.ToUtc().IsSet());
            EXPECT_FALSE(unset.ToLocal().IsSet());
            const auto read = DateTime::Parse(unset.ToText());
            ASSERT_TRUE(read) << unset.ToText();
            EXPECT_FALSE(read->ToUtc().IsSet()) << unset.ToText();
        }
    }
}

TEST(DateTime, ReadsAndWritesHttpDates) {
    const char* text = "Tue, 15 Nov 1994 08:12:31 GMT";
    const auto date = DateTime::ParseHttp(text);
    ASSERT_TRUE(date);
    EXPECT_EQ(date->ToText(), "1994-11-15T08:12:31.0000000Z");
    EXPECT_EQ(date->ToHttpText(), text);
    // The weekday must fit the date, which was a Tuesday, and GMT is the only zone accepted.
    for (const char* wrong : {"", "Wed, 15 Nov 1994 08:12:31 GMT", "Tue, 15 Nov 1994 08:12:31 UTC",
                              "Tue, 15 Foo 1994 08:12:31 GMT", "Tue, 32 Nov 1994 08:12:31 GMT"}) {
        EXPECT_FALSE(DateTime::ParseHttp(wrong)) << wrong;
    }
}

}  // namespace
}  // namespace Engine
