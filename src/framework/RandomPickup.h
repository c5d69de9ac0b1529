#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <span>
#include <vector>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick {

// Random choices of items and numbers.
class RandomPickup {
public:
    // Returns `count` of the items, or all if there are fewer, in their original order.
    template <class Items>
    static auto SelectionSampling(const Items& items, int count, Engine::Random& random = Engine::Chance::Generator()) {
        std::vector<std::iter_value_t<decltype(std::begin(items))>> selected;
        auto remaining = std::distance(std::begin(items), std::end(items));
        for (const auto& item : items) {
            if (random.Fraction() < static_cast<double>(count) / remaining--) {
                selected.push_back(item);
                --count;
            }
        }
        return selected;
    }

    // Returns a number from min up to, but not including, max that isn't excluded; min if all are.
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
