#pragma once

#include "engine/scene/Component.h"
#include "levels/locations/MapGoal.h"

namespace Qarn {

// The board on a world map that says what the player gets next.
class MilestoneProgressView final : public Engine::Component {
public:
    void Init(const MapGoal& goal);
};

}  // namespace Qarn
