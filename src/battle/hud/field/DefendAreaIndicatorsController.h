#pragma once

#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

class DefendIndicator;
class FightController;

// Marks the points that the player has to defend with shields.
class DefendAreaIndicatorsController final {
public:
    explicit DefendAreaIndicatorsController(FightController& fight) : fight_(fight) {}

    void AddIndicatorAt(const Engine::Vec2& point);
    void SlamIndicators();

    void ResetBattle();

private:
    FightController& fight_;
    std::vector<DefendIndicator*> activeDefendIndicators_;
};

}  // namespace Qarn
