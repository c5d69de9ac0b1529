#pragma once

#include "levels/GroupLevelData.h"

namespace Qarn {

enum class SummonMinionsWhere {
    SUMMON_MINIONS_BEGIN,  // they enter at the beginning of the summoner's path
    SUMMON_MINIONS_SELF,   // they appear around the summoner
};

// The units that a summoner calls again and again.
struct SummonMinionsData {
    SummonMinionsWhere where = SummonMinionsWhere::SUMMON_MINIONS_BEGIN;
    float reload = 0;  // seconds until the unit's next special action
    GroupLevelData group;

    SummonMinionsData() = default;
    // Reads a row such as "summon_minions self 8 group enemy (null) orc/imp 3 0 0 0.5 0 0 20 0 0".
    explicit SummonMinionsData(RowParams row);
};

}  // namespace Qarn
