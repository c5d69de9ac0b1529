#pragma once

#include <memory>

namespace Qarn {

class BattleLocation;

// Leads to a battle with the player's own hero.
void StartBattle(std::shared_ptr<const BattleLocation> location);

}  // namespace Qarn
