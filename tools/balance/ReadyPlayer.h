#pragma once

#include <cstdint>
#include <string>

namespace Qarn {

// Creates a player of this level in an empty folder, for ./play --player: in the campaigns that suit him, and with a
// suitable deck of the first cards. Somebody who has played for some days has what 40 minutes a day bring, instead.
void CreatePlayer(const std::string& folder, std::int32_t level, std::int32_t days);

}  // namespace Qarn
