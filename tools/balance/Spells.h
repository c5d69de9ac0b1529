#pragma once

#include <span>

namespace Qarn {

// Prints what each spell takes, saves or gives for its mana.
void PrintSpells();

// Tells in which levels of the campaigns a deck does better with a spell than without it. The words are a difficulty,
// the number of decks, the seed, and the names of spells; without names, all spells are played. Returns whether each of
// them helps in enough levels.
bool CheckSpellLevels(std::span<char*> words);

}  // namespace Qarn
