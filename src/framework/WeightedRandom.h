#pragma once

#include <cstdint>
#include <iterator>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick {

// Random choice among items whose Weight() says how likely each is.
class WeightedRandom {
public:
    // Takes a collection of items or of pointers to them. Returns a pointer to the chosen item, or null if there are no
    // items or all weights are zero.
    template <class Items>
    static auto Choose(const Items& items, Engine::Random& random) {
        using Choice = decltype(&ItemOf(*std::begin(items)));
        if (std::begin(items) == std::end(items)) return Choice();
        std::int32_t total = 0;
        for (const auto& item : items) total += ItemOf(item).Weight();
        std::int32_t remaining = random.Next(total);
        for (const auto& item : items) {
            remaining -= ItemOf(item).Weight();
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
        if constexpr (requires { item.Weight(); }) {
            return item;
        } else {
            return *item;
        }
    }
};

}  // namespace Brimwick
