#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// An amount of a material, which is given by its index in the card's palette. So cards that need different materials
// can share an upgrade file.
struct FuseEvolveUpgradeItem {
    std::int32_t index = 0;
    std::int32_t count = 0;
};
using FuseEvolveUpgradeItems = std::vector<FuseEvolveUpgradeItem>;
// Reads pairs of index and count, such as "0 10 3 2".
void ReadValue(RowReader& row, FuseEvolveUpgradeItems& items);

struct FuseEvolveUpgradeRank {
    std::vector<FuseEvolveUpgradeItems> levels;  // for each level, the price of the next
    FuseEvolveUpgradeItems evolveItems;          // the price of the next rank
};

// The prices of a card's upgrades.
struct FuseEvolveUpgradeFile final : IZothgridRowParser {
    std::vector<FuseEvolveUpgradeRank> ranks;
    FuseEvolveUpgradeItems conversionItems;  // materials into which the player can convert the card

    // A row "rank" begins a rank and has the price of the next rank. A row "level" adds a level to the last rank.
    // "convert" has the conversionItems.
    void Parse(RowParams row) override;

    // Reads a text of the ResourcesCache. Logs an error and returns no value if there is none.
    static std::optional<FuseEvolveUpgradeFile> Read(const std::string& path);
};

}  // namespace Qarn
