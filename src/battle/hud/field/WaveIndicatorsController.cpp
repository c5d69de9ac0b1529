#include "battle/hud/field/WaveIndicatorsController.h"

#include "battle/BattlePrefabContainer.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

WaveIndicatorsController::WaveIndicatorsController(FightController& fight)
    : IndicatorsController(fight, fight.BattlePrefabContainer().WaveIndicatorPrefab(),
                           fight.LevelLocationHolder().IndicatorsParent()) {}

void WaveIndicatorsController::AddIndicatorAt(const Engine::Vec2& point, float angle) {
    WaveIndicator& indicator = AddIndicator();
    indicator.Object().SetLocalPosition({point, 0});
    indicator.SetArrowRotation(angle);
    Register(indicator.StartScaleAnimation());
}

}  // namespace Qarn
