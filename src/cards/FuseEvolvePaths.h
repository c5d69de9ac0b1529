#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "cards/CardGroup.h"

namespace Qarn {

// The names of files with the stats of cards, which are also their keys in the ResourcesCache.
class FuseEvolvePaths {
public:
    // Returns "archer_1_2" for rarity 1 and rank 2, "archer_1" without a rank, and "archer" without a rarity.
    static std::string FuseEvolveFilename(std::string_view base, std::int32_t rarity = 0, std::int32_t rank = 0);
    // These return "archer_1_2_min" for the first level of the rank and "archer_1_2_max" for the last.
    static std::string FuseEvolveFilenameMin(std::string_view base, std::int32_t rarity, std::int32_t rank);
    static std::string FuseEvolveFilenameMax(std::string_view base, std::int32_t rarity, std::int32_t rank);

    // Returns "cards/tower/archer" for "archer".
    static std::string GetTextAssetPath(CardGroup group, std::string_view fileName);
};

}  // namespace Qarn
