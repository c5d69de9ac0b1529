#pragma once

#include <optional>
#include <string_view>

#include "cards/affinity/AffinityDomain.h"

namespace Qarn {

// The names of an affinity in data files, and of its drawings. Cards without an affinity have no small icons.
struct AffinityDescriptor {
    std::string_view key;
    std::string_view iconName, miniIconName, invasionIconName, scoreBannerName;
};

const AffinityDescriptor& GetAffinityDescriptor(AffinityDomain domain);
// "sun" for Sun; none for anything else, "Sun" too.
std::optional<AffinityDomain> GetAffinityDomainForKey(std::string_view key);

}  // namespace Qarn
