#pragma once

#include <cstdint>
#include <functional>

#include "combat/Allegiance.h"
#include "combat/Damage.h"
#include "combat/units/CritSkillType.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class Card;
class FightController;
class UnitModel;
struct UnitAction;

// Lightning that strikes at irregular intervals, with harmless bolts between. It begins after 1.5 seconds.
struct Storm {
    std::int32_t strikes = 0;
    float duration = 0;                       // from the first strike to the last
    std::int32_t minBolts = 1, maxBolts = 1;  // after each strike
    std::function<void(std::int32_t)> strike;
    std::function<void()> bolt;
};
void StartStorm(FightController& fight, const Storm& storm);

// A hero does this in place of a critical hit. An action without a skill does nothing.
void UseSkill(FightController& fight, UnitModel& caster, const UnitAction& action);

}  // namespace Qarn
