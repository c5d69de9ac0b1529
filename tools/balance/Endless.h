#pragma once

#include <span>

namespace Qarn {

// Prints how long players of three days last in the arenas of clan quests. The words can have the number of battles.
// Returns whether a battle lasts two to five minutes, and clearly longer with each deck.
bool CheckEndlessBattles(std::span<char*> words);

}  // namespace Qarn
