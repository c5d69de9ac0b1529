#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(PingMessageType, std::int32_t, PingMessage, AdminCommandMessage)

}  // namespace Qarn
