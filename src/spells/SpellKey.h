/*
 * Holds the words that choose a spell's handler, as compile-time constants that any source file
 * can include without defining them twice. They are views of string literals, so they stay valid
 * as long as the program runs and need no allocation.
 */
#pragma once

#include <string_view>

namespace Qarn::Constants {

// Keywords of spell handlers in spell files.
namespace SpellKey {

// The values are part of the format of the spell files: changing one means changing the files that
// use it, while the name of a constant concerns only the code.
inline constexpr std::string_view DRAGON = "dragon";
inline constexpr std::string_view BEAR_TRAP = "bear_trap";
inline constexpr std::string_view HEAL_SPRING = "heal_spring";
inline constexpr std::string_view THUNDERSTORM = "thunderstorm";
inline constexpr std::string_view FREEZE = "freeze";
inline constexpr std::string_view BLADESTORM = "bladestorm";
inline constexpr std::string_view CHIVALRIC_CALL = "chivalric_call";
inline constexpr std::string_view TOTEM_OF_MIGHT = "totem_of_might";
inline constexpr std::string_view METEOR_STRIKE = "meteor_strike";
inline constexpr std::string_view GUARDIAN_OF_TIME = "guardian_of_time";
inline constexpr std::string_view SPIDER_MINE = "spider_mine";
inline constexpr std::string_view THUNDER_MOOSE = "thunder_moose";
inline constexpr std::string_view FIRESTORM = "firestorm";
inline constexpr std::string_view GLYPH_SLOW = "glyph_slow";
inline constexpr std::string_view RALLY = "rally";
inline constexpr std::string_view FLARE = "flare";
inline constexpr std::string_view FROSTSTORM = "froststorm";
// Written as one word, unlike "bear_trap" or "spider_mine". The spelling follows no single
// pattern, so a value can't be derived from the words that it is made of.
inline constexpr std::string_view BIGBOMB = "bigbomb";
inline constexpr std::string_view TOTEM_OF_POISON = "totem_of_poison";
inline constexpr std::string_view ARTILLERY = "artillery";
inline constexpr std::string_view LIGHTNING_GOOSE = "lightning_goose";
inline constexpr std::string_view SKYFIST = "skyfist";
inline constexpr std::string_view DEATHRAY = "deathray";
inline constexpr std::string_view PUMPKINBOMB = "pumpkinbomb";
inline constexpr std::string_view ELVENRANGERS = "elvenrangers";
inline constexpr std::string_view MANAEGG = "manaegg";
inline constexpr std::string_view WARCRY = "warcry";
inline constexpr std::string_view MINIMIZE = "minimize";
inline constexpr std::string_view CHAINLIGHTNING = "chainlightning";
inline constexpr std::string_view LIGHTNINGSTORM = "lightningstorm";
// Here the value has an underscore that the name of the constant lacks.
inline constexpr std::string_view HUNGRYTEETH = "hungry_teeth";
inline constexpr std::string_view LAVAFLOOR = "lavafloor";
inline constexpr std::string_view ZIBBLESMASH = "zibblesmash";

}  // namespace SpellKey

}  // namespace Qarn::Constants
