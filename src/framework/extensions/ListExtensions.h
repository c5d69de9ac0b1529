#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick::Extensions {

// Shuffles the list. The same state of the generator gives the same order.
void Shuffle(auto& list, Engine::Random& random) {
    for (auto remaining = static_cast<std::int32_t>(std::size(list)); remaining > 1; --remaining) {
        std::swap(list[random.Next(remaining)], list[remaining - 1]);
    }
}
void Shuffle(auto& list) { Shuffle(list, Engine::Chance::Generator()); }

}  // namespace Brimwick::Extensions
