#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class BattlePointer;
class FightController;
struct TowerType;
struct UnitType;

// Shows a pointer on the field while the player holds a card or a hero.
class BattlePointersController {
    using Vec2 = Engine::Vec2;

public:
    explicit BattlePointersController(FightController& fight) : fight_(fight) {}

    // These replace the last pointer: by a cross, or by a picture of what would stand there.
    BattlePointer& CreatePointer(const Vec2& levelPoint, bool animateHide = true);
    BattlePointer& CreatePointer(const UnitType& type, const Vec2& levelPoint, bool animateHide = true);
    BattlePointer& CreatePointer(const TowerType& type, const Vec2& levelPoint, bool animateHide = true);
    // Null if there is none.
    BattlePointer* ActivePointer() const { return activePointer_.Get(); }
    void HidePointer(bool animated);

    void ResetBattle();

private:
    FightController& fight_;
    Engine::Ref<BattlePointer> activePointer_;
};

}  // namespace Qarn
