/*
 * Creates bolts and death rays as instances of the battle's prefabs, each kind below its own
 * parent in the level. No list of them is kept: ResetBattle empties both parents, which also
 * removes those that are still fading.
 */
#include "battle/effects/LightningController.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

LightningBolt& LightningController::GetLightningBolt() {
    return Instantiate(fight_.BattlePrefabContainer().LightningBoltPrefab(),
                       &fight_.LevelLocationHolder().LightningParent());
}

DeathRay& LightningController::GetDeathRay() {
    return Instantiate(fight_.BattlePrefabContainer().DeathRayPrefab(), &fight_.LevelLocationHolder().DeathRayParent());
}

void LightningController::ResetBattle() {
    const LevelLocationHolder& level = fight_.LevelLocationHolder();
    Brimwick::Extensions::DestroyChildren(level.LightningParent());
    Brimwick::Extensions::DestroyChildren(level.DeathRayParent());
}

}  // namespace Qarn
