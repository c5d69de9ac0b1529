/*
 * Creates time spans from fractional numbers and does checked arithmetic on their ticks. The other
 * units are converted to milliseconds first, so FromMilliseconds does the rounding and the range
 * check for all of them. The compound assignments and the negation in the header use the operators
 * here and throw as they do; negating Min() throws, for example.
 */
#include "engine/base/TimeSpan.h"

#include <cmath>
#include <stdexcept>

#include "engine/base/Numbers.h"

namespace Engine {

namespace {

std::overflow_error TooLong() { return std::overflow_error("a time span is too long"); }

}  // namespace

TimeSpan TimeSpan::FromDays(double days) { return FromMilliseconds(days * 86'400'000); }
TimeSpan TimeSpan::FromHours(double hours) { return FromMilliseconds(hours * 3'600'000); }
TimeSpan TimeSpan::FromMinutes(double minutes) { return FromMilliseconds(minutes * 60'000); }
TimeSpan TimeSpan::FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
    // The integer division rounds down to 922337203685477, which a double holds exactly, so
    // multiplying by the ticks below can't overflow.
    constexpr double Max = std::numeric_limits<std::int64_t>::max() / TicksPerMillisecond;
    if (!(std::abs(milliseconds) <= Max)) throw TooLong();  // also for NaN
    // Rounds before converting to ticks: 1.5 milliseconds become 2, which are 20000 ticks.
    return TimeSpan(ToInt64(RoundAway(milliseconds)) * TicksPerMillisecond);
}

TimeSpan operator+(TimeSpan a, TimeSpan b) {
    std::int64_t ticks;
    // The builtin returns true on overflow; a plain signed addition that overflows would be
    // undefined.
    if (__builtin_add_overflow(a.ticks_, b.ticks_, &ticks)) throw TooLong();
    return TimeSpan(ticks);
}

TimeSpan operator-(TimeSpan a, TimeSpan b) {
    std::int64_t ticks;
    if (__builtin_sub_overflow(a.ticks_, b.ticks_, &ticks)) throw TooLong();
    return TimeSpan(ticks);
}

TimeSpan operator*(TimeSpan span, std::int64_t times) {
    std::int64_t ticks;
    if (__builtin_mul_overflow(span.ticks_, times, &ticks)) throw TooLong();
    return TimeSpan(ticks);
}

}  // namespace Engine
