#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Random.h"

namespace Qarn {

// Returns the whole list, or only a random one of it.
template <class T>
std::vector<T> AllOrOne(std::vector<T> list, bool all, Engine::Random& random) {
    if (all || list.empty()) return list;
    return {list[random.Next(static_cast<std::int32_t>(list.size()))]};
}

}  // namespace Qarn
