#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(GdprConsentStatus, std::int32_t, NOT_SEEN, ACCEPT, REJECT)

}  // namespace Qarn
