#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/DateTime.h"

// Constants of the whole game. Those of a subsystem are in its folder.
namespace Qarn::Constants {

// The version of the game that players see.
inline constexpr std::string_view APPLICATION_VERSION = "0.1";

inline constexpr float ASPECT_RATIO = 0.75f;
inline constexpr float INV_ASPECT_RATIO = 4 / 3.0f;
inline constexpr int SORTING_ORDER_MIN_VALUE = -32768;
inline constexpr int SORTING_ORDER_MAX_VALUE = 32767;
inline constexpr std::int64_t NANOSECOND_PER_ONE_SECOND = 1000000000;

inline const Engine::DateTime UnixEpochStart{1970, 1, 1};

namespace SceneNames {

inline constexpr std::string_view STARTUP = "Startup";
inline constexpr std::string_view BOOTSTRAP = "Bootstrap";
inline constexpr std::string_view RELOAD = "Reload";
inline constexpr std::string_view LOBBY = "Lobby";
inline constexpr std::string_view BATTLE = "Battle";

}  // namespace SceneNames

namespace StoreInfo {

// The store page where players rate the game.
inline constexpr std::string_view storeUrl = "market://details?id=qarn.game";

}  // namespace StoreInfo

}  // namespace Qarn::Constants
