#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "cards/CardGroup.h"

namespace Qarn {

// Where the stats of cards are, in the content folder and in the ResourcesCache.
class FuseEvolvePaths {
public:
    // "archer_1_2" for rarity 1 and rank 2; "archer_1" below rank 1, and "archer" below rarity 1.
    static std::string FuseEvolveFilename(std::string_view base, std::int32_t rarity = 0, std::int32_t rank = 0);
    // "archer_1_2_min" and "archer_1_2_max": the first and the last level of the rank.
    static std::string FuseEvolveFilenameMin(std::string_view base, std::int32_t rarity, std::int32_t rank);
    static std::string FuseEvolveFilenameMax(std::string_view base, std::int32_t rarity, std::int32_t rank);

    // "cards/tower/archer"
    static std::string GetTextAssetPath(CardGroup group, std::string_view fileName);
};

}  // namespace Qarn
