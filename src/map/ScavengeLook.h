#pragma once

#include <string>

#include "engine/base/Color.h"

namespace Qarn {

namespace GameConfigs {
struct LibScavengeLevel;
}

// How a place to scavenge looks. It is a milestone of its campaign.
struct ScavengeLook {
    std::string campaignTitleKey, titleKey;
    std::string landmark;  // sprite of the milestone
    Engine::Color sky;
};

ScavengeLook LookOf(const GameConfigs::LibScavengeLevel& level);

}  // namespace Qarn
