#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <span>
#include <vector>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick {

class RandomPickup {
public:
    // So many of the items, or all if there are fewer, in the order in which they stand.
    template <class Items>
    static auto SelectionSampling(const Items& items, int count, Engine::Random& random = Engine::Chance::Generator()) {
        std::vector<std::iter_value_t<decltype(std::begin(items))>> selected;
        auto left = std::distance(std::begin(items), std::end(items));
        for (const auto& item : items) {
            if (random.Fraction() < static_cast<double>(count) / left--) {
                selected.push_back(item);
                --count;
            }
        }
        return selected;
    }

    // From min to below max, but none of the excluded. If nothing is left, min.
    static std::int32_t RandomRangeWithExclusion(std::int32_t min, std::int32_t max,
                                                 std::span<const std::int32_t> excluded) {
        std::vector<std::int32_t> candidates;
        for (std::int32_t number = min; number < max; ++number) {
            if (std::find(excluded.begin(), excluded.end(), number) == excluded.end()) candidates.push_back(number);
        }
        return candidates.empty() ? min : candidates[Engine::Chance::Range(0, static_cast<int>(candidates.size()))];
    }
};

}  // namespace Brimwick
