#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "levels/LevelItems.h"

// Draws the sprites of a level or a world map from their sources in `art`. The page's y axis points down from `height`.
void DrawItems(pugi::xml_node page, const Qarn::LevelItemsData& items, const std::vector<std::string>& sheets,
               float height);
