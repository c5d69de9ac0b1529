#include "battle/hub/BattleLoop.h"

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/QuakeController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/slugs/SlugsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/UnitsController.h"

namespace Qarn {

void BattleLoop::UpdateTick(float dt) {
    if (!isReady_ || dt == 0 || fight_.BattlePaused() || fight_.BattleEnded()) return;
    if (fight_.ShouldEndBattle()) {
        fight_.ProcessEndBattle();
        return;
    }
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
    fight_.SlugsController().UpdateTick(dt);
    fight_.QuakeController().UpdateTick(dt);
    fight_.ModsController().UpdateTick(dt);
    fight_.UpdateLighting(dt);
}

}  // namespace Qarn
