#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of offers that the shop has.
ENGINE_ENUM(OfferType, std::int32_t, UNDEFINED, SpecialOffer, SpecialGift, TimedOffer, StarterKit)

}  // namespace Qarn
