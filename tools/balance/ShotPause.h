#pragma once

#include <algorithm>

#include "combat/towers/TowerType.h"

namespace Qarn {

// Returns the seconds between the shots of a tower, on average. Those of a burst follow quickly, and a battery may have
// to be charged first.
inline float ShotPause(const TowerType& tower, const TowerSlugData& slug, float reload) {
    const auto shots = static_cast<float>(std::max(tower.burstShots, 1));
    const float pause = (reload + (shots - 1) * tower.burstReload) / shots;
    return slug.batteryDrain > 0 ? std::max(pause, slug.batteryDrain / tower.batteryRechargeRate) : pause;
}

}  // namespace Qarn
