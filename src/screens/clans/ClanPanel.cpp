#include "screens/clans/ClanPanel.h"

#include <algorithm>

#include "localization/FormatUtils.h"
#include "shell/Game.h"

namespace Qarn {

Engine::Markup TimeSince(std::int64_t nanostamp) {
    const std::int64_t seconds = Now().UnixSeconds() - nanostamp / 1'000'000'000;
    return FormatUtils::FormatSeconds(std::max<std::int64_t>(seconds / 60, 1) * 60, true);
}

}  // namespace Qarn
