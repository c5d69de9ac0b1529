#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Vectors.h"
#include "levels/LevelData.h"

// What a level's comment "# scenery 70 5 tree oak ; bush stump" asks for.
struct Scenery {
    int count = 0;
    int seed = 0;
    std::vector<std::string> tall;  // sprites of woods, most of which stand at the edge of the map
    std::vector<std::string> low;   // those that stand anywhere
    std::size_t position = 0;       // in the level's text, behind the comment
};

// Removes the pieces below the comment, up to the first line that isn't an item. Returns none if there is no comment.
std::optional<Scenery> TakeScenery(std::string& text);

// Returns the rows of new pieces. They stand in groups, and hide neither roads nor places for towers nor other items.
std::string LayScenery(const Scenery& scenery, const Qarn::LevelData& level, const std::vector<Engine::Vec2>& roads);
