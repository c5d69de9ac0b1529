#pragma once

#include "engine/base/Vectors.h"

namespace Qarn::Constants {

// Size of the battlefield, and its lower left corner. The origin is its centre.
inline constexpr Engine::Vec2 UnscaledBattlefield{1024, 768};
inline constexpr Engine::Vec2 UnscaledBattlefieldOffset{-512, -384};

inline constexpr float GRAPH_TIGHT_DISTANCE = 5;
inline constexpr float GRAPH_TIGHT_DISTANCE_SQ = 25;
inline constexpr int HURT_END = 8;
inline constexpr int UNIT_MOD_DEFAULT_TAG = 0;

namespace Sort {

inline constexpr int ASCENDING = -1;
inline constexpr int DESCENDING = 1;

}  // namespace Sort

namespace Stars {

inline constexpr int ZERO = 0;
inline constexpr int ONE = 1;
inline constexpr int TWO = 2;
inline constexpr int THREE = 3;

}  // namespace Stars

// Ids of tweens, by which they can be killed.
namespace TweenId {

inline constexpr int CALL_WAVE_BUTTON = 1;
inline constexpr int UNIT_VIEW_FADEOUT = 2;
inline constexpr int UNIT_VIEW_REVIVE = 3;
inline constexpr int ALIVE_EFFECT = 4;
inline constexpr int BATTLE_RESULT_OVERLAY = 101;

}  // namespace TweenId

// Factors of the speed at which mana builds up: in hard campaigns it is 13/10.
namespace Mana {

inline constexpr int DEFAULT_MANA_NOMINATOR = 1;
inline constexpr int DEFAULT_MANA_DENOMINATOR = 1;
inline constexpr int HARD_CAMPAIGN_MANA_NOMINATOR = 13;
inline constexpr int HARD_CAMPAIGN_MANA_DENOMINATOR = 10;

}  // namespace Mana

namespace Tower {

inline constexpr int MAX_TOWER_UPGRADES = 3;
inline constexpr int MAX_TOWER_UPGRADE_LEVELS = 10;

}  // namespace Tower

// Special values of wave indices.
namespace WaveIndex {

inline constexpr int WAVE_3_STAR = -7;
inline constexpr int WAVE_2_STAR = -6;
inline constexpr int WAVE_1_STAR = -5;
inline constexpr int WAVE_DEFEAT = -4;
inline constexpr int WAVE_VICTORY = -3;
inline constexpr int WAVE_NEVER = -2;
inline constexpr int WAVE_INIT = -1;

}  // namespace WaveIndex

namespace BattleTimeScale {

inline constexpr int DEFAULT = 1;
inline constexpr int FAST_FORWARD_2X = 2;
inline constexpr int FAST_FORWARD_4X = 4;

}  // namespace BattleTimeScale

namespace Autoplay {

inline constexpr int AUTOMATON_CHARGE_COST = 1;
inline constexpr int REQUIRED_AVATAR_LEVEL = 3;

}  // namespace Autoplay

namespace WaveLevel {

inline constexpr float DEFAULT_TIME_DELTA = 30;

}  // namespace WaveLevel

namespace Tags {

inline constexpr int DEFAULT = 0;

}  // namespace Tags

}  // namespace Qarn::Constants
