#pragma once

#include <string_view>

namespace Qarn::Constants {

// In the content folder.
namespace ResourcesPaths {

inline constexpr std::string_view CARDS_UPGRADE = "cards/upgrade";
inline constexpr std::string_view CARDS_EQUIPMENT = "cards/equipment";
inline constexpr std::string_view CARDS_SPELL = "cards/spell";
inline constexpr std::string_view CARDS_TOWER = "cards/tower";
inline constexpr std::string_view CARDS_UNIT = "cards/unit";
inline constexpr std::string_view SLUG = "slug";
inline constexpr std::string_view UNITS_DATA_FOLDER_NAMES[] = {
    "avatar", "bee", "bird", "boar",  "cat",    "cnycat", "cnyrat", "critter",  "iron", "mino",
    "npc",    "orc", "rat",  "slime", "undead", "versus", "wolf",   "wyrmidon", "yeti"};

}  // namespace ResourcesPaths
}  // namespace Qarn::Constants
