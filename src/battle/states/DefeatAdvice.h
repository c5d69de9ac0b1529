#pragma once

#include <vector>

namespace Qarn {

class FightController;
struct Hint;
struct UnitType;

// Returns what could help the player to win the next time: to spend the mana, or the hint about the enemies that took
// the most lives.
const Hint* FindDefeatAdvice(const FightController& fight);

// Returns the kinds of enemies that got through, those that took the most lives first.
std::vector<const UnitType*> FindWinners(const FightController& fight);

}  // namespace Qarn
