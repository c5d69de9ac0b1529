#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// The actions of units. The values between DEATH_FIRST and DEATH_LAST are also deaths.
ENGINE_ENUM(UnitActionType, std::int32_t, NONE = -2, ALL, READY, BORED, RECOVER, SPAWN, DESPAWN, STEP, WALK,
            TELEPORT_OUT, TELEPORT_IN, TELEPORT_ATTACK, MELEE_ATTACK, CRITICAL_MELEE_ATTACK, RANGED_ATTACK,
            CRITICAL_RANGED_ATTACK, DEATH_FIRST, DEATH_LAST = 21, CAST, HEAL, AURA, DISABLE_TOWERS, SUMMON_MINIONS,
            BOMBARD, FREEZE_CARDS, SPECIAL_ATTACK, BUFF, CHEER1, CHEER2, CLAP_HANDS, CHEER4, CHEER, END, DEATHS)

class UnitActionTypeUtils {
public:
    // Returns MELEE_ATTACK for "melee_attack", and so on. "death" stands for DEATH_FIRST. Returns no value for any
    // other text.
    static std::optional<UnitActionType> GetTypeForString(std::string_view text);
};

}  // namespace Qarn
