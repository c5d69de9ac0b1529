#pragma once

#include <cstdint>
#include <functional>
#include <iterator>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick {

// Random choice among items with weights, which say how likely each is.
class WeightedRandom {
    struct WeightOfItem {
        std::int32_t operator()(const auto& item) const { return item.Weight(); }
    };

public:
    // Takes a collection of items or of pointers to them. Returns a pointer to the chosen item, or null if there are no
    // items or all weights are zero. The weight is the item's Weight(), or what `weightOf` returns.
    template <class Items, class WeightOf = WeightOfItem>
    static auto Choose(const Items& items, Engine::Random& random, WeightOf weightOf = {}) {
        using Choice = decltype(&ItemOf(*std::begin(items)));
        if (std::begin(items) == std::end(items)) return Choice();
        std::int32_t total = 0;
        for (const auto& item : items) total += std::invoke(weightOf, ItemOf(item));
        std::int32_t remaining = random.Next(total);
        for (const auto& item : items) {
            remaining -= std::invoke(weightOf, ItemOf(item));
            if (remaining < 0) return &ItemOf(item);
        }
        return Choice();
    }

    template <class Items>
    static auto Choose(const Items& items) {
        return Choose(items, Engine::Chance::Generator());
    }

private:
    static auto& ItemOf(const auto& item) {
        if constexpr (requires { *item; }) {
            return *item;
        } else {
            return item;
        }
    }
};

}  // namespace Brimwick
