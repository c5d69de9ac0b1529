/*
 * Names the key strings of the quest slots and a limit for missions, so that code needn't repeat
 * the literals.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants {

namespace QuestSlotKeys {

// The names don't follow the strings: MEDIUM is "easy3" and HARD is "medium1".
inline constexpr std::string_view BEGINNER = "easy1";
inline constexpr std::string_view EASY = "easy2";
inline constexpr std::string_view MEDIUM = "easy3";
inline constexpr std::string_view HARD = "medium1";
inline constexpr std::string_view EXPERT = "medium2";
inline constexpr std::string_view NIGHTMARE = "hard2";
inline constexpr std::string_view VIP = "vip1";

}  // namespace QuestSlotKeys

namespace Missions {

inline constexpr int MAX_OUTCOME = 100;

}  // namespace Missions

}  // namespace Qarn::Constants
