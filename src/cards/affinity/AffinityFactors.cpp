/*
 * Reads a level's affinity factors from a row of keyword and number pairs, and picks the affinity
 * that gains most.
 */
#include "cards/affinity/AffinityFactors.h"

#include <algorithm>

#include "cards/affinity/AffinityDescriptor.h"
#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

AffinityFactors::AffinityFactors(RowParams row) : AffinityFactors() {
    RowReader words(row);
    while (words.Left() >= 2) {
        const std::string_view key = words.Word();
        // Read before the key is checked, so that an unknown key doesn't shift the pairs after it.
        const float factor = words.Float();
        if (const auto domain = GetAffinityDomainForKey(key)) {
            (*this)[*domain] = factor;
        } else {
            Logging::LogErrorFormat("Failed to get affinity domain for key {0}", key);
        }
    }
}

std::optional<AffinityDomain> AffinityFactors::GetMostFavorable() const {
    // The first of equal factors wins: sun 1.2 and moon 1.2 give Sun.
    const auto largest = std::ranges::max_element(values);
    if (*largest <= 1) return std::nullopt;
    return static_cast<AffinityDomain>(largest - values.begin());
}

}  // namespace Qarn
