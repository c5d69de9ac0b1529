/*
 * Holds the words that name the kinds of actions in the rows of level files. BattleActionPart
 * takes such a constant as a template argument and registers a class under its text, and
 * BattleAction::Create looks up the word of a row in the factory. The text is thus part of the
 * file format: if one changes here, rows with the old word no longer find their class, and Create
 * logs an error and returns null.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants {

// Keywords of battle actions in level files.
namespace BattleActionNames {

// A template argument that is a reference needs an object with static storage, and inline makes it
// the same object in all source files that include this header.
inline constexpr std::string_view NOP_BATTLE_ACTION_NAME = "nop";
inline constexpr std::string_view VISIBLE_BATTLE_ACTION_NAME = "visible";
inline constexpr std::string_view FILTER_ACTION_BATTLE_ACTION_NAME = "filter_action";
inline constexpr std::string_view TRIGGER_BATTLE_ACTION_NAME = "trigger";
// The text is longer than the constant's name suggests: files have to say "open_region".
inline constexpr std::string_view OPEN_BATTLE_ACTION_NAME = "open_region";
inline constexpr std::string_view RAIN_RAMP_BATTLE_ACTION_NAME = "rain_ramp";
inline constexpr std::string_view LIGHT_RAMP_BATTLE_ACTION_NAME = "light_ramp";
// Files write "quake_ramp", like the other two ramps.
inline constexpr std::string_view QUAKE_BATTLE_ACTION_NAME = "quake_ramp";
inline constexpr std::string_view SFX_BATTLE_ACTION_NAME = "sfx";
inline constexpr std::string_view GROUP_BATTLE_ACTION_NAME = "group";
inline constexpr std::string_view FLARE_BATTLE_ACTION_NAME = "flare";
inline constexpr std::string_view EFFECT_BATTLE_ACTION_NAME = "effect";
inline constexpr std::string_view ANIM_BATTLE_ACTION_NAME = "anim";
inline constexpr std::string_view LIGHTNING_BATTLE_ACTION_NAME = "lightning";
inline constexpr std::string_view MUSIC_BATTLE_ACTION_NAME = "music";
inline constexpr std::string_view HINT_BATTLE_ACTION_NAME = "hint";
inline constexpr std::string_view CHAT_BATTLE_ACTION_NAME = "chat";
inline constexpr std::string_view MOVE_BATTLE_ACTION_NAME = "move";
inline constexpr std::string_view FLASH_BATTLE_ACTION_NAME = "flash";
inline constexpr std::string_view WALK_BATTLE_ACTION_NAME = "walk";
inline constexpr std::string_view CUTSCENE_BATTLE_ACTION_NAME = "cutscene";
inline constexpr std::string_view DESPAWN_BATTLE_ACTION_NAME = "despawn";
inline constexpr std::string_view SPELL_BATTLE_ACTION_NAME = "spell";
inline constexpr std::string_view UNIT_ACTION_BATTLE_ACTION_NAME = "unit_action";
// Files write "spriter" here, not the SCML of the constant.
inline constexpr std::string_view SCML_BATTLE_ACTION_NAME = "spriter";
inline constexpr std::string_view WENDLE_BATTLE_ACTION_NAME = "wendle";  // the same in older files
inline constexpr std::string_view SPAWN_BATTLE_ACTION_NAME = "spawn";
inline constexpr std::string_view SWITCH_BATTLE_ACTION_NAME = "switch";
inline constexpr std::string_view LUCK_BATTLE_ACTION_NAME = "luck";
inline constexpr std::string_view FLIP_BATTLE_ACTION_NAME = "flip";
inline constexpr std::string_view UNIT_MOD_BATTLE_ACTION_NAME = "unit_mod";
inline constexpr std::string_view RANDOM_BATTLE_ACTION_NAME = "random";
inline constexpr std::string_view SCALE_BATTLE_ACTION_NAME = "scale";
inline constexpr std::string_view ROTATE_BATTLE_ACTION_NAME = "rotate";
inline constexpr std::string_view BEZIER_BATTLE_ACTION_NAME = "bezier";
inline constexpr std::string_view HURT_BATTLE_ACTION_NAME = "hurt";
inline constexpr std::string_view CHANGE_CMAP_BATTLE_ACTION_NAME = "change_cmap";

}  // namespace BattleActionNames

}  // namespace Qarn::Constants
