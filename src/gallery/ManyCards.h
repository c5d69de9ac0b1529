#pragma once

#include <cstddef>

namespace Gallery {

// Gives the player cards until there are so many, to see how screens cope with a large collection. Most are copies of
// others under ids that the game doesn't use yet, and can't be saved.
void AddManyCards(std::size_t count);

}  // namespace Gallery
