#pragma once

#include <string_view>

namespace Qarn {

// The version of the game, which players tell the support.
inline constexpr std::string_view APP_VERSION = "1.0";

}  // namespace Qarn
