/*
 * Gathers the location, the player's hero, the options and a random seed into one
 * BattleGameStateData, and hands it to the GameManager together with the change to the battle
 * state.
 */
#include "screens/battle/StartBattle.h"

#include <utility>

#include "battle/states/BattleStateManager.h"
#include "combat/units/UnitType.h"
#include "engine/base/Chance.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

std::shared_ptr<const UnitType> PlayersAvatar() {
    // Each call makes a new object, which the caller then shares.
    return std::make_shared<UnitType>(PlayerSave().GetAvatarSaveData().GetAvatarUnitType());
}

void StartBattle(std::shared_ptr<const BattleLocation> location, StartBattleOptions options) {
    auto battle = std::make_shared<BattleGameStateData>();
    battle->battleLocation = std::move(location);
    battle->avatar = PlayersAvatar();
    battle->isAutoplay = options.isAutoplay;
    battle->isReducedEnemyStrength = options.isReducedEnemyStrength;
    // Drawn anew at each start, so a repeated battle at the same location usually gets another
    // seed.
    battle->seed = Engine::Chance::Range(0, 1'000'000);
    GameManager::Instance()->ChangeGameState(GameStateId::Battle, std::move(battle));
}

}  // namespace Qarn
