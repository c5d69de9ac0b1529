#pragma once

#include <memory>

namespace Qarn {

class BattleLocation;
struct UnitType;

struct StartBattleOptions {
    bool isAutoplay = false;  // the automaton plays the location's saved deck
    bool isReducedEnemyStrength = false;
};

// The player's own hero, as he is equipped at present.
std::shared_ptr<const UnitType> PlayersAvatar();

// Leads to a battle with the player's own hero.
void StartBattle(std::shared_ptr<const BattleLocation> location, StartBattleOptions options = {});

}  // namespace Qarn
