/*
 * Switches a unit between frozen and active; AddFlare makes no flare and returns null.
 */
#include "battle/units/UnitModel.h"

namespace Qarn {
void UnitModel::SetAlpha(float) {}
void UnitModel::SetShadowAlpha(float) {}
void UnitModel::UpdateInvisibility(float) {}
void UnitModel::SetupAliveEffect() {}
void UnitModel::InitFlare() {}
std::shared_ptr<FlareData> UnitModel::AddFlare(const FlareSetup&) { return nullptr; }
void UnitModel::SetFrozen(bool frozen) {
    // Set first, so that the calls below already meet the new state.
    frozen_ = frozen;
    if (frozen) {
        StopMovement();
        StopAnimations();
    } else {
        AttackOrNoOpponent();
    }
}
}  // namespace Qarn
