#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/Logging.h"

namespace Qarn {

// The levels that a card can reach at a rank.
class FuseEvolveLimits {
public:
    // Returns 0 for the first level of a rank and 1 for the last, which is ten times the rank.
    static float CalcLerpFactor(std::int32_t rank, std::int32_t level) {
        if (rank <= 0) {
            Brimwick::Logging::LogErrorFormat("Illegal rank {0}", rank);
            return 0;
        }
        return static_cast<float>(std::max(0, level - 1)) / static_cast<float>(10 * rank - 1);
    }
};

}  // namespace Qarn
