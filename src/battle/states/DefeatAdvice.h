#pragma once

namespace Qarn {

class FightController;
struct Hint;

// Returns what could help the player to win the next time: to spend the mana, or the hint about the enemies that took
// the most lives.
const Hint* FindDefeatAdvice(const FightController& fight);

}  // namespace Qarn
