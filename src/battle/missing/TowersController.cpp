/*
 * Accepts the battle's calls about towers and does nothing, so a tick, a pause or a reset changes
 * no state here.
 */
#include "battle/towers/TowersController.h"

#include "battle/towers/TowerModel.h"

namespace Qarn {
void TowersController::CalculateCardCooldownSpeedBonus() {}
void TowersController::HandleUnitDead(UnitModel&) {}
void TowersController::UpdateTick(float) {}
void TowersController::Pause() {}
void TowersController::Unpause() {}
void TowersController::ResetBattle() {}
}  // namespace Qarn
