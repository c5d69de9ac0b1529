#pragma once

#include <map>
#include <string>
#include <string_view>

// Creates the files with the stats of each rank of the cards from one table, content/cards/ranks.txt.
namespace Cards {

// Returns the texts of all files by name, such as "tower/archer_1_2_min.txt". Throws if the table has an error.
std::map<std::string, std::string> BuildRankFiles(std::string_view table);

}  // namespace Cards
