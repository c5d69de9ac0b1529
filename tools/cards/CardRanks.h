#pragma once

#include <map>
#include <string>
#include <string_view>

// Writes the files that say how cards grow, from one table: content/cards/ranks.txt, which explains itself.
namespace Cards {

// The texts of all files, by names such as "tower/archer_1_2_min.txt". Throws for a wrong table.
std::map<std::string, std::string> BuildRankFiles(std::string_view table);

}  // namespace Cards
