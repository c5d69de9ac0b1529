#pragma once

#include <string_view>

namespace Qarn::Constants {

namespace RaidId {

inline constexpr std::string_view GENERIC = "generic";
inline constexpr std::string_view TOWER = "tower";
inline constexpr std::string_view UNIT = "unit";
inline constexpr std::string_view SPELL = "spell";
inline constexpr std::string_view EQUIPMENT = "equipment";

}  // namespace RaidId

namespace UiRaidKey {

inline constexpr std::string_view EASY = "UI_RAID_EASY";
inline constexpr std::string_view MEDIUM = "UI_RAID_MEDIUM";
inline constexpr std::string_view HARD = "UI_RAID_HARD";

}  // namespace UiRaidKey

// Special values of an event's generation.
namespace EventGeneration {

inline constexpr int UNAVAILABLE = -2;  // the time isn't known
inline constexpr int INACTIVE = -1;     // the event is closed
inline constexpr int UNDEFINED = 0;

}  // namespace EventGeneration

}  // namespace Qarn::Constants
