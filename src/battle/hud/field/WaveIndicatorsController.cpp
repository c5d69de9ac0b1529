/*
 * Takes a mark from the pool, places and turns it, and starts its pulse with the fight as the
 * tween's target, as RemoveIndicators does for fades.
 */
#include "battle/hud/field/WaveIndicatorsController.h"

namespace Qarn {

// The lambda can't capture anything, because the base class keeps it as a plain function pointer.
WaveIndicatorsController::WaveIndicatorsController(FightController& fight)
    : IndicatorsController(
          fight, [](const BattlePrefabContainer& prefabs) -> const auto& { return prefabs.WaveIndicatorPrefab(); }) {}

void WaveIndicatorsController::AddIndicatorAt(const Engine::Vec2& point, float angle) {
    WaveIndicator& indicator = AddIndicator();
    indicator.Object().SetLocalPosition({point, 0});
    indicator.SetArrowRotation(angle);
    indicator.StartScaleAnimation().SetTarget(fight_);
}

}  // namespace Qarn
