#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/TimeSpan.h"

namespace Engine {

// The time zone of a DateTime.
enum class DateKind { None, Utc, Local };

// A date and time of day in the years 1 to 9999: ticks of 100 nanoseconds since the year 1 began, and the time zone
// that they are in. Differences and comparisons use the ticks alone. Arithmetic that leaves the range throws
// std::out_of_range.
//
// Ticks of 0 mean that the date isn't set. Conversions between time zones don't change it.
class DateTime {
public:
    constexpr DateTime() = default;
    explicit DateTime(std::int64_t ticks, DateKind kind = DateKind::None);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateKind kind = DateKind::None);

    static DateTime UtcNow();
    static DateTime Now();
    static DateTime FromUnixSeconds(std::int64_t seconds);
    // Seconds since 1970, rounded toward zero.
    std::int64_t UnixSeconds() const;

    std::int64_t Ticks() const { return ticks_; }
    DateKind Kind() const { return kind_; }
    bool IsSet() const { return ticks_ != 0; }

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // 0 is Sunday
    TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % TimeSpan::TicksPerDay); }
    // Midnight at the start of the day.
    DateTime Date() const { return *this - TimeOfDay(); }

    // The day is clamped to the length of the month: 31 January plus a month is 28 February.
    DateTime AddMonths(int months) const;
    friend DateTime operator+(DateTime date, TimeSpan span);
    friend DateTime operator-(DateTime date, TimeSpan span) { return date + -span; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks_ - b.ticks_); }
    friend bool operator==(DateTime a, DateTime b) { return a.ticks_ == b.ticks_; }
    friend auto operator<=>(DateTime a, DateTime b) { return a.ticks_ <=> b.ticks_; }

    // A date without a kind is taken as local by ToUtc, and as UTC by ToLocal.
    DateTime ToUtc() const;
    DateTime ToLocal() const;
    // The same ticks with another kind, without a conversion.
    DateTime WithKind(DateKind kind) const { return DateTime(ticks_, kind); }

    // "2024-05-01T12:30:00.0000000", with "Z" for UTC or an offset such as "+02:00" for local time.
    std::string ToText() const;
    // Reads the same format, also without the fraction, the seconds or the time. A date with an offset becomes local.
    static std::optional<DateTime> Parse(std::string_view text);

    // "2024-05-01"
    std::string ToDateText() const;

    // "Tue, 15 Nov 1994 08:12:31 GMT", the format of HTTP headers.
    std::string ToHttpText() const;
    static std::optional<DateTime> ParseHttp(std::string_view text);

private:
    std::int64_t ticks_ = 0;
    DateKind kind_ = DateKind::None;
};

}  // namespace Engine
