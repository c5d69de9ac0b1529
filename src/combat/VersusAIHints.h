#pragma once

#include <cstdint>
#include <optional>

#include "combat/Allegiance.h"
#include "combat/FactionTypeUtils.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// Flags that tell auto-play when and where to use a card. In data files they are written in lower case. Some are
// followed by a number, which has its own field in VersusAIHints.
enum class VersusAIMask : std::uint32_t {
    NONE = 0,
    PREDICT = 1 << 0,            // a spell is aimed at the point where a walking unit will be
    CLUSTER = 1 << 1,            // the card hits several enemies at once
    CLUSTER_SIZE = 1 << 2,       // a spell needs a cluster of at least `clusterSize` enemies
    TARGET_ALLEGIANCE = 1 << 3,  // a spell is also used when there is no emergency
    LAST_RESORT = 1 << 4,        // the card helps when an enemy is about to get through
    LAST_RESORT_ONLY = 1 << 5,   // the card is only used in emergencies
    ALL_UNITS = 1 << 6,          // has no effect
    TARGET_HEROES = 1 << 7,      // a spell for a single target may hit a hero
    IGNORE_FLYERS = 1 << 8,      // a spell isn't aimed at units that fly
    INVISIBLE = 1 << 9,          // the card is good against invisible enemies
    FRONT_LINE = 1 << 10,        // the part of the path where a tower belongs
    MID_LINE = 1 << 11,
    BACK_LINE = 1 << 12,
    SUPPORT = 1 << 13,                // a tower that should stand near others
    TOWER_UPGRADE_SYNERGY = 1 << 14,  // several upgrades of the tower work well together
    TOWER_UPGRADE_DISCORD = 1 << 15,  // only one upgrade of the tower should be bought
    SNIPER = 1 << 16,                 // the card is good against bosses
    ISOLATED = 1 << 17,               // a tower for slots far from the paths
    CONSERVE = 1 << 18,               // a spell's casts are spread over the waves
    ENEMY_COUNT = 1 << 19,            // a spell waits until there are `enemyCount` enemies
    LAST_RESORT_DEFER = 1 << 20,      // in an emergency, a tower that will hit in time goes first
    ACTIVATION_TIME = 1 << 21,        // a spell needs `activationTime` seconds before it works
    OPPORTUNISTIC = 1 << 22,          // a spell may use the mana that is kept in reserve
    DELAY = 1 << 23,                  // no other spell follows for `delayTime` seconds
    DAMAGE_PHYSICAL = 1 << 24,
    DAMAGE_MAGIC = 1 << 25,
    DAMAGE_POISON = 1 << 26,
    FACTIONS = 1 << 27,          // the card is good against the factions of `factionMask`
    TRIGGER_DISTANCE = 1 << 28,  // a spell waits until an enemy has walked this share of his path
    SPAM = 1 << 29,              // a spell is cast whenever possible
};

// Hints for auto-play, which every type of tower, unit and spell has.
struct VersusAIHints {
    std::int32_t clusterSize = 0;
    std::int32_t enemyCount = 0;
    FactionTypeMask factionMask = FactionTypeMask::NONE;
    float predictFactor = 0;
    float delayTime = 0;
    float lastResortAffinity = 0;
    float activationTime = 0;
    float rFactor = 1;  // radius of a cluster, in radii of the spell
    float scoreFactor = 1;
    float triggerDistance = 0;
    Allegiance targetAllegiance = Allegiance::ENEMY;
    std::uint32_t aiFlags = 0;
    std::optional<Engine::OrderedMap<std::int32_t, float>> towerUpgradeFactors;  // by index of the upgrade

    // Reads a row such as "versus_ai_hints cluster predict 0.5 factions mino undead ; spam". Flags of earlier rows
    // stay.
    void Parse(RowParams row);
    bool HasFlag(VersusAIMask flags) const { return aiFlags & static_cast<std::uint32_t>(flags); }
};

}  // namespace Qarn
