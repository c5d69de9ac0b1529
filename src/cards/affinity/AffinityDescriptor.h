#pragma once

#include <optional>
#include <string_view>

#include "cards/affinity/AffinityDomain.h"

namespace Qarn {

// The keyword of an affinity in data files, and the names of its sprites. Neutral has no mini icon and no invasion
// icon.
struct AffinityDescriptor {
    std::string_view key;
    std::string_view iconName, miniIconName, invasionIconName, scoreBannerName;
};

const AffinityDescriptor& GetAffinityDescriptor(AffinityDomain domain);
// Returns Sun for "sun", and so on, and no value for any other text, such as "Sun".
std::optional<AffinityDomain> GetAffinityDomainForKey(std::string_view key);

}  // namespace Qarn
