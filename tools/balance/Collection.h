#pragma once

#include <span>
#include <string>

#include "levels/LevelDifficulty.h"

namespace Qarn {

// Plays the levels with random decks of six, which depend on the seed, and prints what each card changes: where it
// helps, where it doesn't, and which deck is best. Returns whether each card has its levels, and none is best
// everywhere.
bool PrintCollection(std::span<const std::string> levels, LevelDifficulty difficulty, int decks, int seed);

// Lets each tower and hero meet a group of each enemy, and prints who is good against whom. Returns whether each enemy
// has two answers.
bool PrintAnswers();

// Tells in which levels of the campaigns a deck does better with a spell than without it. The words are a
// difficulty, the number of decks, the seed, and the names of spells; without names, all spells are played. Returns
// whether each of them helps in enough levels.
bool CheckSpellLevels(std::span<char*> words);

}  // namespace Qarn
