#pragma once

#include <algorithm>
#include <cstddef>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

namespace Qarn {

// Returns the levels of the campaigns, such as "first_steps", in the order in which players meet them. On each map,
// those beside the road come last.
inline const std::vector<std::string>& CampaignLevels() {
    static const std::vector<std::string> levels = [] {
        constexpr std::string_view BeforeName = " // ";
        std::vector<std::string> names;
        for (const std::string map : {"meadow", "hills", "snow"}) {
            std::ifstream rows("content/worldmap/" + map + ".txt");
            for (std::string row; std::getline(rows, row);) {
                const std::size_t name = row.find(BeforeName);
                if (row.starts_with("mapnode ") && name != row.npos)
                    names.push_back(row.substr(name + BeforeName.size()));
            }
        }
        return names;
    }();
    return levels;
}

// Returns how many battles players have won before they come to a level. Those of arenas come last.
inline std::size_t VictoriesBefore(std::string_view level) {
    const std::vector<std::string>& levels = CampaignLevels();
    return static_cast<std::size_t>(std::ranges::find(levels, level) - levels.begin());
}

}  // namespace Qarn
