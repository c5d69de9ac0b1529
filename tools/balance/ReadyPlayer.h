#pragma once

#include <cstdint>
#include <string>

namespace Qarn {

// Creates a player of this level in an empty folder, for ./play --player: with a suitable deck, and behind the first
// campaign.
void CreatePlayer(const std::string& folder, std::int32_t level);

}  // namespace Qarn
