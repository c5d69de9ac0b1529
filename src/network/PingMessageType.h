#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of messages that the server sends with its answer to a ping.
ENGINE_ENUM(PingMessageType, std::int32_t, PingMessage, AdminCommandMessage)

}  // namespace Qarn
