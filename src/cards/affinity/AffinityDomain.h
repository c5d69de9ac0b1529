#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(AffinityDomain, std::int32_t, Neutral, Sun, Moon, Cloud)

}  // namespace Qarn
