#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "levels/LevelItems.h"

// Returns the source of a sprite, such as "tree.png", in one of the sheets. Empty if there is none.
std::filesystem::path FindDrawing(const std::string& sprite, const std::vector<std::string>& sheets);

// Draws the sprites of a level or a world map from their sources in `art`. The page's y axis points down from `height`.
void DrawItems(pugi::xml_node page, const Qarn::LevelItemsData& items, const std::vector<std::string>& sheets,
               float height);
