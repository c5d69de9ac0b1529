#pragma once

#include <vector>

namespace Qarn {

class FightController;
struct Hint;
struct UnitType;

// Returns a hint that fits how the battle was lost, the most important one first: to spend the mana, how to stop the
// enemies that got through, or what else could help. `told` has what the player has read after earlier defeats, and
// gets the new one: nothing is told again as long as there is something else.
const Hint* FindDefeatAdvice(const FightController& fight, std::vector<const Hint*>& told);

// Returns the kinds of enemies that got through, those that took the most lives first. Of equals, the first to
// come is first.
std::vector<const UnitType*> FindWinners(const FightController& fight);

}  // namespace Qarn
