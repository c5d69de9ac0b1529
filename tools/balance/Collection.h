#pragma once

#include <span>

namespace Qarn {

// Plays the levels with random decks of six, which depend on the seed, and prints what each card changes: where it
// helps, where it doesn't, and which deck is best. The words are levels, a difficulty, the number of decks and the
// seed; without levels, all of the campaigns are played. Returns whether each card has its levels, and none is best
// everywhere.
bool CheckCollection(std::span<char*> words);

}  // namespace Qarn
