#pragma once

#include <cstddef>
#include <variant>

#include "engine/base/Vectors.h"

namespace Qarn {

class BattleCard;
class TowerModel;
class TowerSlot;
class UnitModel;

// Something that auto-play could do.
struct VersusAIOperation {
    struct BuildTower {
        const BattleCard& card;
        TowerSlot& slot;
    };
    struct DeployUnit {
        const BattleCard& card;
        Engine::Vec2 point;
    };
    struct CastSpell {
        const BattleCard& card;
        Engine::Vec2 point;
    };
    struct UpgradeTower {
        TowerModel& tower;
        std::size_t upgradeIndex;
    };
    struct SendHero {
        UnitModel& hero;
    };

    std::variant<BuildTower, DeployUnit, CastSpell, UpgradeTower, SendHero> action;
    float weight = 1;                     // how good it is
    float delay = 0;                      // seconds until the next decision
    UnitModel* targetUnit = nullptr;      // the unit at which it is aimed, or null
    bool ignoreManaRestrictions = false;  // it may use the mana that is kept in reserve
};

}  // namespace Qarn
