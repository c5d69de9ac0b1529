/*
 * Accepts the calls that send, revive, erase and update units and does nothing, so a dispatched
 * spawn brings no unit onto the field.
 */
#include "battle/units/UnitsController.h"

namespace Qarn {
void UnitsController::Init(std::int32_t, std::int32_t, std::int32_t) {}
void UnitsController::Dispatch(const SpawnUnitData&) {}
void UnitsController::HandleRevives(float) {}
void UnitsController::HandleUnitsToErase() {}
void UnitsController::UpdateTick(float) {}
void UnitsController::CloseContext() {}
void UnitsController::Pause() {}
void UnitsController::Unpause() {}
void UnitsController::ResetBattle() {}
}  // namespace Qarn
