#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The player's answer to the question for consent to personalised ads.
ENGINE_ENUM(GdprConsentStatus, std::int32_t, NOT_SEEN, ACCEPT, REJECT)

}  // namespace Qarn
