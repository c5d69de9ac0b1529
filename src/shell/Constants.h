#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/base/Vectors.h"

// What the whole game shares. What only some of it needs stands in shell/constants.
namespace Qarn::Constants {

inline constexpr float ASPECT_RATIO = 0.75f;
inline constexpr float INV_ASPECT_RATIO = 4 / 3.0f;
inline constexpr int SORTING_ORDER_MIN_VALUE = -32768;
inline constexpr int SORTING_ORDER_MAX_VALUE = 32767;
inline constexpr std::int64_t NANOSECOND_PER_ONE_SECOND = 1000000000;

// The battlefield lies around the origin.
inline constexpr Engine::Vec2 UnscaledBattlefield{1024, 768};
inline constexpr Engine::Vec2 UnscaledBattlefieldOffset{-512, -384};

inline const Engine::DateTime UnixEpochStart{1970, 1, 1};

namespace SceneNames {

inline constexpr std::string_view STARTUP = "Startup";
inline constexpr std::string_view BOOTSTRAP = "Bootstrap";
inline constexpr std::string_view RELOAD = "Reload";
inline constexpr std::string_view LOBBY = "Lobby";
inline constexpr std::string_view BATTLE = "Battle";

}  // namespace SceneNames

// In the content folder.
namespace ResourcesPaths {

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
inline constexpr std::string_view EFFECT_FILE_PATH = "effect/effect";
inline constexpr std::string_view CLAN_QUESETS_FILE_PATH = "clanQuests/clan_quests";
inline constexpr std::string_view HINT_FILE_PATH = "hints/hints";
inline constexpr std::string_view SHEET_OBJECTS_PATH = "sheet/objects";
inline constexpr std::string_view SCML_OBJECTS_PATH = "scml/objects";
inline constexpr std::string_view SPELL_OBJECTS_PATH = "spell/objects";
inline constexpr std::string_view UNITS_DATA_FOLDER_NAMES[] = {
    "avatar", "bee", "bird", "boar",  "cat",    "cnycat", "cnyrat", "critter",  "iron", "mino",
    "npc",    "orc", "rat",  "slime", "undead", "versus", "wolf",   "wyrmidon", "yeti"};

}  // namespace ResourcesPaths

namespace Localization {

// Stands behind the key of a text that has a form for many.
inline constexpr std::string_view PLURAL_KEY_SUFFIX = "_PLURAL";

}  // namespace Localization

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

// In the place of an event's generation.
namespace EventGeneration {

inline constexpr int UNAVAILABLE = -2;
inline constexpr int INACTIVE = -1;
inline constexpr int UNDEFINED = 0;

}  // namespace EventGeneration

namespace Missions {

inline constexpr int MAX_OUTCOME = 100;

}  // namespace Missions

namespace Clans {

inline constexpr int NO_LAST_SEEN_MESSAGE = -1;

}  // namespace Clans

namespace AndroidLocalNotification {

inline constexpr std::string_view DEFAULT_LARGE_ICON_NAME = "large_icon";

}  // namespace AndroidLocalNotification

namespace StoreInfo {

// Where players rate the game.
inline constexpr std::string_view storeUrl = "market://details?id=qarn.game";

}  // namespace StoreInfo

}  // namespace Qarn::Constants
