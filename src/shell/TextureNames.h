/*
 * Holds sprite names, material property names and pixel scales as compile-time constants, so that
 * code which needs one shares a single spelling or value.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants {

namespace ResourceIconSpriteName {

inline constexpr std::string_view GEMS_ICON_SPRITE_NAME = "resource_ingame_crystals";
inline constexpr std::string_view ENERGY_ICON_SPRITE_NAME = "resource_energy_nobg";
inline constexpr std::string_view BATTLE_TICKET_SPRITE_NAME = "resource_clan_energy";

}  // namespace ResourceIconSpriteName

namespace MaterialProperties {

// Material properties are looked up by their exact text, so a name here has to change together
// with the shader that declares it.
inline constexpr std::string_view AMBIENT_LIGHT = "_Ambient";
inline constexpr std::string_view NIGHT_F1 = "_NightFactors1";
inline constexpr std::string_view NIGHT_F2 = "_NightFactors2";
inline constexpr std::string_view DYNAMIC_LIGHTS = "_DynamicLights";
inline constexpr std::string_view LIGHTMAP = "_LightmapTex";
inline constexpr std::string_view RGBV = "_RGBV";
inline constexpr std::string_view COLOR = "_Color";

}  // namespace MaterialProperties

namespace SpriteTextureConfig {

inline constexpr float SPRITES_PIXEL_PER_UNIT = 2;
// At 100 pixels per unit, a picture 200 pixels wide spans 2 units; at 50 it spans 4.
inline constexpr float UI_PIXEL_PER_UNIT = 100;
inline constexpr float SPRITE_TEXTURE_SIZE_MULTIPLIER = 0.5f;
inline constexpr float UI_PIXEL_PER_UNIT_IN_GAME = 50;

}  // namespace SpriteTextureConfig

}  // namespace Qarn::Constants
