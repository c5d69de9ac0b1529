#pragma once

#include <algorithm>
#include <cstddef>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

namespace Qarn {

// The levels of a campaign, such as "first_steps", in the order in which players meet them. Those beside the road come
// last.
struct CampaignLand {
    std::vector<std::string> levels;
    std::string lastBoss;  // at the end of the road
};

// Returns the lands in the order in which players reach them.
inline const std::vector<CampaignLand>& CampaignLands() {
    static const std::vector<CampaignLand> lands = [] {
        constexpr std::string_view BeforeName = " // ", Milestone = " level 3 ";
        std::vector<CampaignLand> all;
        for (const std::string map : {"meadow", "hills", "snow"}) {
            CampaignLand& land = all.emplace_back();
            std::ifstream rows("content/worldmap/" + map + ".txt");
            for (std::string row; std::getline(rows, row);) {
                const std::size_t name = row.find(BeforeName);
                if (!row.starts_with("mapnode ") || name == row.npos) continue;
                land.levels.push_back(row.substr(name + BeforeName.size()));
                if (row.find(Milestone) != row.npos) land.lastBoss = land.levels.back();
            }
        }
        return all;
    }();
    return lands;
}

// Returns the levels of all campaigns in the same order.
inline const std::vector<std::string>& CampaignLevels() {
    static const std::vector<std::string> levels = [] {
        std::vector<std::string> names;
        for (const CampaignLand& land : CampaignLands())
            names.insert(names.end(), land.levels.begin(), land.levels.end());
        return names;
    }();
    return levels;
}

// Returns the last boss of the land before, if players come from there to this level, or else nothing.
inline std::string_view BossBeforeLand(std::string_view level) {
    std::string_view boss;
    for (const CampaignLand& land : CampaignLands()) {
        if (land.levels.front() == level) return boss;
        boss = land.lastBoss;
    }
    return {};
}

// Returns how many battles players have won before they come to a level. Those of arenas come last.
inline std::size_t VictoriesBefore(std::string_view level) {
    const std::vector<std::string>& levels = CampaignLevels();
    return static_cast<std::size_t>(std::ranges::find(levels, level) - levels.begin());
}

}  // namespace Qarn
