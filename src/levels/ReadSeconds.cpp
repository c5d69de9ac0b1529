/*
 * Caps a time from a row so that its repetitions together last 120 seconds at most.
 */
#include "levels/ReadSeconds.h"

#include <algorithm>

#include "framework/Logging.h"

namespace Qarn {

float ReadSeconds(RowReader& row, std::int32_t times) {
    constexpr float MAX_SECONDS = 120;
    // For 4 times, 30 seconds; a count below 1 is taken as 1.
    const float seconds = row.Float(), longest = MAX_SECONDS / static_cast<float>(std::max(times, 1));
    if (seconds <= longest) return seconds;
    Brimwick::Logging::LogErrorFormat("{0} seconds are too long; {1} is the most", seconds, longest);
    return longest;
}

}  // namespace Qarn
