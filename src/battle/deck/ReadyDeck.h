#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "cards/Card.h"

namespace Qarn {

// Returns all towers, heroes and spells of the game, improved until they fit the difficulty rating of a level.
std::vector<Card> ReadyCardsFor(std::int32_t difficultyRating);
// Returns eight of them: five towers and heroes that fit everywhere, and the three other cards that help most in a
// level, such as "level/wolf_den". The wanted card takes the place of one of these.
std::vector<Card> ReadyDeckFor(std::string_view levelPath, std::int32_t difficultyRating,
                               CardBaseId wanted = CardBaseId::UNDEFINED);

}  // namespace Qarn
