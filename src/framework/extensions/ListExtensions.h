#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "engine/base/Chance.h"
#include "engine/base/Random.h"

namespace Brimwick::Extensions {

// The same draws give the same order.
void Shuffle(auto& list, Engine::Random& random) {
    for (auto left = static_cast<std::int32_t>(std::size(list)); left > 1; --left) {
        std::swap(list[random.Next(left)], list[left - 1]);
    }
}
void Shuffle(auto& list) { Shuffle(list, Engine::Chance::Generator()); }

}  // namespace Brimwick::Extensions
