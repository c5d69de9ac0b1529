#pragma once

#include <cstdint>
#include <optional>

#include "combat/Allegiance.h"
#include "combat/FactionTypeUtils.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// What a card is good for, as far as the game's own player is concerned. Data write the members in lower case, some
// with a number behind them that has its own field below.
enum class VersusAIMask : std::uint32_t {
    NONE = 0,
    PREDICT = 1 << 0,            // aims at where a walking unit will be
    CLUSTER = 1 << 1,            // hits several at once
    CLUSTER_SIZE = 1 << 2,       // isn't worth it for fewer
    TARGET_ALLEGIANCE = 1 << 3,  // is cast without need, too
    LAST_RESORT = 1 << 4,        // helps when an enemy is about to get through
    LAST_RESORT_ONLY = 1 << 5,
    ALL_UNITS = 1 << 6,
    TARGET_HEROES = 1 << 7,
    IGNORE_FLYERS = 1 << 8,
    INVISIBLE = 1 << 9,    // sees the invisible
    FRONT_LINE = 1 << 10,  // where along the path a tower belongs
    MID_LINE = 1 << 11,
    BACK_LINE = 1 << 12,
    SUPPORT = 1 << 13,  // wants other towers near it
    TOWER_UPGRADE_SYNERGY = 1 << 14,
    TOWER_UPGRADE_DISCORD = 1 << 15,
    SNIPER = 1 << 16,       // good against bosses
    ISOLATED = 1 << 17,     // a tower for slots far from the paths
    CONSERVE = 1 << 18,     // casts are spread over the waves
    ENEMY_COUNT = 1 << 19,  // waits for so many enemies
    LAST_RESORT_DEFER = 1 << 20,
    ACTIVATION_TIME = 1 << 21,  // takes so long to work
    OPPORTUNISTIC = 1 << 22,    // ignores the mana that is kept in reserve
    DELAY = 1 << 23,            // no other spell for so long
    DAMAGE_PHYSICAL = 1 << 24,
    DAMAGE_MAGIC = 1 << 25,
    DAMAGE_POISON = 1 << 26,
    FACTIONS = 1 << 27,
    TRIGGER_DISTANCE = 1 << 28,  // waits until an enemy has come so far
    SPAM = 1 << 29,              // is cast whenever it can be
};

struct VersusAIHints {
    std::int32_t clusterSize = 0;
    std::int32_t enemyCount = 0;
    FactionTypeMask factionMask = FactionTypeMask::NONE;
    float predictFactor = 0;
    float delayTime = 0;
    float lastResortAffinity = 0;
    float activationTime = 0;
    float rFactor = 1;  // times the spell's radius is how wide a cluster may be
    float scoreFactor = 1;
    float triggerDistance = 0;
    Allegiance targetAllegiance = Allegiance::ENEMY;
    std::uint32_t aiFlags = 0;
    std::optional<Engine::OrderedMap<std::int32_t, float>> towerUpgradeFactors;  // by the number of the upgrade path

    // "versus_ai_hints cluster predict 0.5 factions mino undead ; spam". Several rows add up.
    void Parse(RowParams row);
    bool HasFlag(VersusAIMask flags) const { return aiFlags & static_cast<std::uint32_t>(flags); }
};

}  // namespace Qarn
