#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace Qarn {

class BattleLocation;

// Reports to the statistics which levels players begin, win and lose, and to the ads service how far they get.
class BattleAnalyticsUtil {
public:
    static void HandleLevelStarted(const BattleLocation& location, std::int32_t levelId);
    // To be called after the result was counted. `waves` are the one that was reached, and all.
    static void HandleLevelCompleted(const BattleLocation& location, std::int32_t levelId, std::int32_t stars,
                                     std::pair<std::int32_t, std::int32_t> waves);
};

}  // namespace Qarn
