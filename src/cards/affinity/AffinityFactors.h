#pragma once

#include <optional>

#include "cards/affinity/AffinityDomain.h"
#include "combat/NumberTable.h"
#include "data/rowformat/RowReader.h"

namespace Qarn {

// By how much a level multiplies the damage of cards, by their affinity.
struct AffinityFactors : NumberTable<AffinityFactors, AffinityDomain, 4> {
    AffinityFactors() { values.fill(1); }
    AffinityFactors(float neutral, float sun, float moon, float cloud) { values = {neutral, sun, moon, cloud}; }
    // "affinity_factors_normal sun 1.2 moon 0.8": 1 for what isn't named.
    explicit AffinityFactors(RowParams row);

    // Whether they change nothing.
    bool IsNormal() const { return *this == AffinityFactors(); }
    // The affinity that gains most; none if none gains.
    std::optional<AffinityDomain> GetMostFavorable() const;
};

}  // namespace Qarn
