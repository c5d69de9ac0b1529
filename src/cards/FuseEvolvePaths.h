#pragma once

#include <string>
#include <string_view>

#include "cards/CardGroup.h"

namespace Qarn {

// Where the stats of cards are, in the content folder and in the ResourcesCache.
class FuseEvolvePaths {
public:
    // "cards/tower/archer"
    static std::string GetTextAssetPath(CardGroup group, std::string_view fileName);
};

}  // namespace Qarn
