#pragma once

#include <memory>

namespace Qarn {

class BattleLocation;

struct StartBattleOptions {
    bool isAutoplay = false;  // the automaton plays the location's saved deck
    bool isReducedEnemyStrength = false;
};

// Leads to a battle with the player's own hero.
void StartBattle(std::shared_ptr<const BattleLocation> location, StartBattleOptions options = {});

}  // namespace Qarn
