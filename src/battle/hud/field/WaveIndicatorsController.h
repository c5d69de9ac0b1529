#pragma once

#include "battle/hud/field/IndicatorsController.h"
#include "battle/hud/field/WaveIndicator.h"

namespace Qarn {

// Marks where the next wave enters the field.
class WaveIndicatorsController final : public IndicatorsController<WaveIndicator> {
public:
    explicit WaveIndicatorsController(FightController& fight);

    // The angle is the direction in which the enemies walk there.
    void AddIndicatorAt(const Engine::Vec2& point, float angle);
};

}  // namespace Qarn
