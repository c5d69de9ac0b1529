#pragma once

#include <string>
#include <vector>

namespace Qarn {

// Prints how many battles each quest takes, and what quests and missions bring in a day, at several avatar levels. The
// levels are those of the game.
void PrintQuests(const std::vector<std::string>& levels);

}  // namespace Qarn
