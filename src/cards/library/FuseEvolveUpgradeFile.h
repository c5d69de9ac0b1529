#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/RowReader.h"

namespace Qarn {

// So many of a material, which is named by its index in the card's palette: many cards share a file, and pay with
// different materials.
struct FuseEvolveUpgradeItem {
    std::int32_t index = 0;
    std::int32_t count = 0;
};
using FuseEvolveUpgradeItems = std::vector<FuseEvolveUpgradeItem>;
// "0 10 3 2": pairs of index and count.
void ReadValue(RowReader& row, FuseEvolveUpgradeItems& items);

struct FuseEvolveUpgradeRank {
    std::vector<FuseEvolveUpgradeItems> levels;  // the price of the next level, for each level
    FuseEvolveUpgradeItems evolveItems;          // the price of the next rank
};

// What the upgrades of a card cost.
struct FuseEvolveUpgradeFile final : IZothgridRowParser {
    std::vector<FuseEvolveUpgradeRank> ranks;
    FuseEvolveUpgradeItems conversionItems;  // what the player gets for a card that is turned into materials

    // A row "rank" opens a rank with the price of the next one, "level" adds a level to it, "convert" is about all.
    void Parse(RowParams row) override;

    // None, and a line in the log, if there is no such text in the ResourcesCache. It is removed from there.
    static std::optional<FuseEvolveUpgradeFile> Read(const std::string& path);
};

}  // namespace Qarn
