#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "cards/Card.h"

namespace Qarn {

// Returns all towers and heroes of the game and the two spells that help most in a level, such as "level/wolf_den".
// They are improved until they fit its difficulty rating.
std::vector<Card> ReadyDeckFor(std::string_view levelPath, std::int32_t difficultyRating);

}  // namespace Qarn
