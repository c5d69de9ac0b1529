#pragma once

#include <cstdint>
#include <stdexcept>
#include <vector>

#include "framework/WeightedRandom.h"

namespace Qarn {

// An item with its weight in a random choice.
template <class T>
struct WeightedItem {
    std::int32_t Weight() const { return weight; }

    std::int32_t weight = 0;
    T item{};
};

// A list of weighted items, from which one can be chosen at random.
template <class T>
struct WeightList {
    std::int32_t TotalWeight() const {
        std::int32_t total = 0;
        for (const auto& entry : list) total += entry.weight;
        return total;
    }

    // Throws if the list is empty or all weights are zero.
    const T& Select(Engine::Random& random) const {
        const WeightedItem<T>* chosen = Brimwick::WeightedRandom::Choose(list, random);
        if (!chosen) throw std::logic_error("a weighted list has nothing to select");
        return chosen->item;
    }

    std::vector<WeightedItem<T>> list;
};

}  // namespace Qarn
