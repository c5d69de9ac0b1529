#pragma once

#include <optional>

#include "cards/affinity/AffinityDomain.h"
#include "combat/NumberTable.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// The factors by which a level multiplies the damage of cards, by affinity.
struct AffinityFactors : NumberTable<AffinityFactors, AffinityDomain, 4> {
    AffinityFactors() { values.fill(1); }
    AffinityFactors(float neutral, float sun, float moon, float cloud) { values = {neutral, sun, moon, cloud}; }
    // Reads a row such as "affinity_factors_normal sun 1.2 moon 0.8". The other factors are 1.
    explicit AffinityFactors(RowParams row);

    // Returns whether all factors are 1.
    bool IsNormal() const { return *this == AffinityFactors(); }
    // Returns the affinity with the largest factor, or no value if no factor is greater than 1.
    std::optional<AffinityDomain> GetMostFavorable() const;
};

}  // namespace Qarn
