#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// Each card belongs to a domain. Levels make the cards of some domains stronger or weaker.
ENGINE_ENUM(AffinityDomain, std::int32_t, Neutral, Sun, Moon, Cloud)

}  // namespace Qarn
