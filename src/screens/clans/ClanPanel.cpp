/*
 * Formats durations and elapsed times in whole minutes.
 */
#include "screens/clans/ClanPanel.h"

#include <algorithm>

#include "localization/FormatUtils.h"
#include "shell/Game.h"

namespace Qarn {

// Division drops odd seconds: 119 becomes 60, while 59, 0 and negative values are raised to 60.
Engine::Markup FormatMinutes(std::int64_t seconds, bool singleUnit) {
    return FormatUtils::FormatSeconds(std::max<std::int64_t>(seconds / 60, 1) * 60, singleUnit);
}

Engine::Markup TimeSince(std::int64_t nanostamp, bool singleUnit) {
    return FormatMinutes(Now().UnixSeconds() - nanostamp / 1'000'000'000, singleUnit);
}

}  // namespace Qarn
