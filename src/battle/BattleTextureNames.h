/*
 * Names the textures of the battle's lightning, rain and ray effects, with a namespace for each
 * effect.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants {

namespace Lightning {

inline constexpr std::string_view LBOLT_BLUE_TEX_NAME = "lbolt_blue";
inline constexpr std::string_view LBOLT_YELLOW_TEX_NAME = "lbolt_yellow";

}  // namespace Lightning

namespace Rain {

// Rain, snow and ash each have a drop and a ring texture.
inline constexpr std::string_view RAIN_DROP_TEX_NAME = "raindrop_pma";
inline constexpr std::string_view RAIN_RING_TEX_NAME = "rainring_pma";
inline constexpr std::string_view SNOW_DROP_TEX_NAME = "snowdrop";
inline constexpr std::string_view SNOW_RING_TEX_NAME = "snowring";
inline constexpr std::string_view ASH_DROP_TEX_NAME = "ashdrop";
inline constexpr std::string_view ASH_RING_TEX_NAME = "ashring";

}  // namespace Rain

namespace DeathRay {

// Qarn also has a class DeathRay. A using directive for Constants inside Qarn would make that name
// ambiguous, so qualify these names instead.
inline constexpr std::string_view LBOLT_TEX_NAME = "lbolt";
inline constexpr std::string_view DEATHRAY_RED_TEX_NAME = "deathray_red";
inline constexpr std::string_view RAINBOWRAY_TEX_NAME = "deathray_rainbow";
inline constexpr std::string_view MOONRAY_TEX_NAME = "moonray";

}  // namespace DeathRay

}  // namespace Qarn::Constants
