#pragma once

#include <span>

namespace Qarn {

// Lets new players play on for a month, each with the cards and the avatar that he has by then, and prints how often
// they try each battle of the road and how long each campaign stays locked. The words can have how they play, which is
// greedily without one, their number and that of days, and "picked", which leaves their decks to the game. Returns
// whether nobody runs into a wall.
bool CheckJourney(std::span<char*> words);

}  // namespace Qarn
