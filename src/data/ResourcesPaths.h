/*
 * Compile-time names of data locations, written as relative paths with forward slashes and without
 * a leading or trailing slash or a file extension.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants::ResourcesPaths {

// Paths of data files in the content folder.
inline constexpr std::string_view DEFAULT_SHEET_PATH = "sheet";
inline constexpr std::string_view SHADOW_SHEET_PATH = "sheet/shadows";
inline constexpr std::string_view DEFAULT_TILESET_SHEET_PATH = "tileset";
inline constexpr std::string_view CARDS_UPGRADE = "cards/upgrade";
inline constexpr std::string_view CARDS_EQUIPMENT = "cards/equipment";
inline constexpr std::string_view CARDS_SPELL = "cards/spell";
inline constexpr std::string_view CARDS_TOWER = "cards/tower";
inline constexpr std::string_view CARDS_UNIT = "cards/unit";
inline constexpr std::string_view BAND = "band";
inline constexpr std::string_view SLUG = "slug";
inline constexpr std::string_view WORLD_MAP = "worldmap";
// The first part is the folder and the second the file, so the repeated word is intended.
inline constexpr std::string_view EFFECT_FILE_PATH = "effect/effect";
inline constexpr std::string_view CLAN_QUESETS_FILE_PATH = "clanQuests/clan_quests";
inline constexpr std::string_view HINT_FILE_PATH = "hints/hints";
inline constexpr std::string_view SHEET_OBJECTS_PATH = "sheet/objects";
inline constexpr std::string_view SCML_OBJECTS_PATH = "scml/objects";
inline constexpr std::string_view SPELL_OBJECTS_PATH = "spell/objects";
// Unlike the constants above, these are bare folder names without a parent path. The array takes
// its size from the list, so a name can be added without changing a count.
inline constexpr std::string_view UNITS_DATA_FOLDER_NAMES[] = {
    "avatar", "bee", "bird", "boar",  "cat",    "cnycat", "cnyrat", "critter",  "iron", "mino",
    "npc",    "orc", "rat",  "slime", "undead", "versus", "wolf",   "wyrmidon", "yeti"};

}  // namespace Qarn::Constants::ResourcesPaths
