/*
 * Takes a unit out of the fight when it dies.
 */
#include "battle/hub/FightController.h"
#include "battle/units/UnitModel.h"

namespace Qarn {
void UnitModel::LeaveFight() {
    currentHealth_ = 0;
    Disengage();
}
void UnitModel::Die(HurtType hurt, const DamageSource& source) {
    // The health is already 0 when the controller hears of the death.
    LeaveFight();
    fight_.ViolentDeath(*this, hurt, source);
    HandBackView();
}
void UnitModel::Respawn() { currentHealth_ = spawnHealth_; }
void UnitModel::HandleTimedSummon(float) {}
}  // namespace Qarn
