#pragma once

#include <cstdint>
#include <iterator>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick {

// Chooses one of several items, each as likely as its Weight() says.
class WeightedRandom {
public:
    // Takes a collection of items or of pointers to them, and gives a pointer to the item: none if there are no items,
    // or if all weigh nothing.
    template <class Items>
    static auto Choose(const Items& items, Engine::Random& random) {
        using Choice = decltype(&ItemOf(*std::begin(items)));
        if (std::begin(items) == std::end(items)) return Choice();
        std::int32_t total = 0;
        for (const auto& item : items) total += ItemOf(item).Weight();
        std::int32_t left = random.Next(total);
        for (const auto& item : items) {
            left -= ItemOf(item).Weight();
            if (left < 0) return &ItemOf(item);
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
