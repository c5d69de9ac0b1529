#include "battle/hub/BattleLoop.h"

#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/QuakeController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/slugs/SlugsController.h"
#include "battle/spells/PlacedSpells.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/UnitsController.h"

namespace Qarn {

void BattleLoop::UpdateTick(float dt) {
    // Like tweens, the fight starts in the step after the one in which the level was shown.
    if (!startFrame_ || Engine::Time::DeltaSince(*startFrame_) == 0) return;
    if (!fight_.BattleEnded()) {
        if (fight_.ShouldEndBattle()) return fight_.ProcessEndBattle();
        Decide(dt);
    }
    // After the end, projectiles still land and the ground comes to rest.
    fight_.SlugsController().UpdateTick(dt);
    if (!fight_.BattleEnded()) {
        fight_.TrapsController().UpdateTick(dt);
        fight_.TotemsController().UpdateTick(dt);
    }
    fight_.QuakeController().UpdateTick(dt);
    fight_.ModsController().UpdateTick(dt);
    if (!fight_.BattleEnded()) {
        fight_.BattleTriggersController().UpdateTick();
        fight_.AutoplayController().UpdateTick(dt);
    }
    fight_.UpdateLighting(dt);
}

void BattleLoop::Decide(float dt) {
    fight_.BattleCardsController().UpdateTick(dt);
    // The dead leave before the revived come back, so that nobody is in a list twice.
    fight_.UnitsController().HandleUnitsToErase();
    fight_.UnitsController().HandleRevives(dt);
    fight_.BattleTimer().UpdateTick(dt);
    if (fight_.BattleStarted()) fight_.WaveController().UpdateTick(dt);
    fight_.SpawnItemsController().UpdateTick();
    fight_.ManaController().HandleGeneratedMana();
    fight_.UnitsController().UpdateTick(dt);
    fight_.TowersController().UpdateTick(dt);
}

}  // namespace Qarn
