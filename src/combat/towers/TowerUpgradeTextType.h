#pragma once

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"

namespace Qarn {

// The values of an upgrade that the player can be shown.
ENGINE_ENUM(TowerUpgradeTextType, std::int32_t, NONE, DAMAGE_MAX, DAMAGE_MIN_MAX, DAMAGE_MAX_POISON, DAMAGE_MAX_FIRE,
            RANGE_MAX, RANGE_MIN_MAX, STUN, CHAIN, GENERATE_MANA, CARD_COOLDOWN, BLAST, TELEPORT_INTERVAL,
            HOLD_DURATION, HEADSHOT_MULTIPLIER, FACTION_MULTIPLIER_MINO, MAX_SOULS, RELOAD, MOD_RESIST_POISON,
            PIERCE_POISON, MANA_BONUS_ON_KILL, SUMMON_HEALTH, SUMMON_DAMAGE, RANGE_MIN)

class TowerUpgradeUtils {
public:
    // Returns RANGE_MAX for "range_max", and so on. Logs any other text, and returns NONE.
    static TowerUpgradeTextType GetTowerUpgradeTextTypeForString(std::optional<std::string_view> text);
};

void ReadValue(RowReader& row, TowerUpgradeTextType& type);

}  // namespace Qarn
