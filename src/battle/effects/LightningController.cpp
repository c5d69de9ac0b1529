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

void LightningController::ResetBattle() {
    Brimwick::Extensions::DestroyChildren(fight_.LevelLocationHolder().LightningParent());
}

}  // namespace Qarn
