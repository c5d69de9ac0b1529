#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// Where the shop shows a special offer, who gets it, and what it contains.
ENGINE_ENUM(SpecialOfferSlot, std::int32_t, Daily, Card, Progress, Material, Avatar, Avatar_2, Churning)
ENGINE_ENUM(SpecialOfferCustomer, std::int32_t, Any, NonMonetizer, Monetizer)
ENGINE_ENUM(SpecialOfferContentType, std::int32_t, Item, Card, Material, Churning)

}  // namespace Qarn
