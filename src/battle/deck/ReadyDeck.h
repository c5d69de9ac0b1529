#pragma once

#include <cstdint>
#include <vector>

#include "cards/Card.h"

namespace Qarn {

// Returns all cards of the game, improved until they fit a level with this difficulty rating.
std::vector<Card> ReadyDeckFor(std::int32_t difficultyRating);

}  // namespace Qarn
