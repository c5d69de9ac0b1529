/*
 * Takes a fixed 5 health per hit, whatever the damage, resistance or source.
 */
#include "battle/units/UnitModel.h"

namespace Qarn {
std::int32_t UnitModel::Hurt(const Damage&, const Resistance&, HurtType hurt, float, const DamageSource& source) {
    currentHealth_ -= 5;
    // Die sets the health to exactly 0, even when the hit took it below.
    if (Dead()) Die(hurt, source);
    return 5;
}
void UnitModel::DotHurt(const Damage&, const Resistance&, HurtType, float, const DamageSource&) {}
void UnitModel::Cure(float, const Card*) {}
void UnitModel::RegenerateHp(float) {}
void UnitModel::ProcessDamageOverTime(float) {}
void UnitModel::UpdateHpBar() {}
}  // namespace Qarn
