#pragma once

#include <compare>
#include <cstdint>
#include <limits>

namespace Engine {

// A duration in ticks of 100 nanoseconds; it may be negative. Arithmetic that overflows throws std::overflow_error.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : ticks_(ticks) {}
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<std::int64_t>::max()); }
    static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<std::int64_t>::min()); }

    // Rounded to whole milliseconds, halves away from zero.
    static TimeSpan FromDays(double days);
    static TimeSpan FromHours(double hours);
    static TimeSpan FromMinutes(double minutes);
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMilliseconds(double milliseconds);

    constexpr std::int64_t Ticks() const { return ticks_; }

    // The parts of a duration as a clock shows them: 1.5 days are 1 day and 12 hours. All parts of a negative one are
    // negative.
    constexpr int Days() const { return static_cast<int>(ticks_ / TicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(ticks_ / TicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks_ / TicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks_ / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(ticks_ / TicksPerMillisecond % 1000); }

    // The whole duration in one unit: 1.5 days are 36 hours.
    constexpr double TotalDays() const { return static_cast<double>(ticks_) / TicksPerDay; }
    constexpr double TotalHours() const { return static_cast<double>(ticks_) / TicksPerHour; }
    constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / TicksPerSecond; }
    constexpr double TotalMilliseconds() const { return static_cast<double>(ticks_) / TicksPerMillisecond; }

    friend TimeSpan operator+(TimeSpan a, TimeSpan b);
    friend TimeSpan operator-(TimeSpan a, TimeSpan b);
    friend TimeSpan operator*(TimeSpan span, std::int64_t times);
    TimeSpan operator-() const { return TimeSpan() - *this; }
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    friend constexpr auto operator<=>(TimeSpan a, TimeSpan b) = default;

private:
    std::int64_t ticks_ = 0;
};

}  // namespace Engine
