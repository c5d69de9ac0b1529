/*
 * Creates the shields at defended points and makes them all slam together. They stay in the list
 * after the slam, so that ResetBattle can destroy them. AddIndicatorAt doesn't look for a shield
 * at the same point, so the caller has to leave out duplicates.
 */
#include "battle/hud/field/DefendAreaIndicatorsController.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/field/DefendIndicator.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

using Engine::Vec2;

void DefendAreaIndicatorsController::AddIndicatorAt(const Vec2& point) {
    DefendIndicator& indicator = Instantiate(fight_.BattlePrefabContainer().DefendIndicatorPrefab(),
                                             &fight_.LevelLocationHolder().IndicatorsParent());
    indicator.Init(point, fight_.Level().UnitZ());
    activeDefendIndicators_.push_back(&indicator);
}

void DefendAreaIndicatorsController::SlamIndicators() {
    for (const DefendIndicator* indicator : activeDefendIndicators_) indicator->PlaySlamAnimation();
}

void DefendAreaIndicatorsController::ResetBattle() {
    for (DefendIndicator* indicator : activeDefendIndicators_) DestroyNow(indicator->Object());
    // The objects are gone by now, and a later slam would otherwise use dangling pointers.
    activeDefendIndicators_.clear();
}

}  // namespace Qarn
