/*
 * Keeps the list of free building slots in step with the scene, so that switching the glow reaches
 * only slots that still exist.
 */
#include "battle/towers/TowerSlotsController.h"

#include "battle/hub/FightController.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/TowerSlot.h"

namespace Qarn {

void TowerSlotsController::DestroySlot(TowerSlot& slot) {
    // Removed from the list first, so that no pointer to the destroyed slot remains.
    std::erase(towerSlots_, &slot);
    Destroy(slot.Object());
}

void TowerSlotsController::SwitchGlow(bool active) {
    for (TowerSlot* slot : towerSlots_) slot->SwitchGlow(active);
}

void TowerSlotsController::ResetBattle() {
    towerSlots_.clear();
    Brimwick::Extensions::DestroyChildrenImmediate(fight_.LevelLocationHolder().TowerSlotsParent());
}

}  // namespace Qarn
