#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/Logging.h"

namespace Qarn {

class FuseEvolveLimits {
public:
    // How far a level lies between the first level of its rank (0) and the last (1), which is ten times the rank.
    static float CalcLerpFactor(std::int32_t rank, std::int32_t level) {
        if (rank <= 0) {
            Brimwick::Logging::LogErrorFormat("Illegal rank {0}", rank);
            return 0;
        }
        return static_cast<float>(std::max(0, level - 1)) / static_cast<float>(10 * rank - 1);
    }
};

}  // namespace Qarn
