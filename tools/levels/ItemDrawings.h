#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "map/LevelItems.h"

struct SpriteSource {
    std::filesystem::path drawing;
    std::string color;  // of a drawing with several colours
};

// Returns the source of a sprite, such as "tree.png" or "flag_red.png", in one of the sheets. The drawing is empty if
// there is none.
SpriteSource FindSource(const std::string& sprite, const std::vector<std::string>& sheets);

// Draws the sprites of a level or a world map from their sources in `art`. The page's y axis points down from `height`.
void DrawItems(pugi::xml_node page, const Qarn::LevelItemsData& items, const std::vector<std::string>& sheets,
               float height);
