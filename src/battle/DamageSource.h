#pragma once

namespace Qarn {

class Card;
class TowerModel;
class UnitModel;

// What hurts or heals a unit. Each may be null.
struct DamageSource {
    const Card* card = nullptr;
    TowerModel* tower = nullptr;
    UnitModel* unit = nullptr;
};

}  // namespace Qarn
