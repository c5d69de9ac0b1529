#pragma once

#include <optional>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"

namespace Engine {
class TransformGesture;
}

namespace Qarn {

class BattleCameraController;
class BattleCard;
class FightController;
class HeroIcon;
class TowerModel;
class TowerSlot;
class UnitModel;

// Decides what the player's touches in a battle mean: playing a card, sending a hero, selecting a tower, or moving the
// view. Points are in pixels of the screen or, where they are called level points, in units of the map.
//
// What the player holds, a card or a hero, stays selected after a tap, and is used by the next touch on the field.
class BattleTouchHandler {
    using Vec2 = Engine::Vec2;

public:
    // How near a touch has to be, in units of the map, as squares.
    static constexpr float UNIT_TEST_RADIUS_SQ = 2500, TOWER_TEST_RADIUS_SQ = 5625;
    // How far from a touch a unit may be put, if there is an obstacle.
    static constexpr float HERO_SPAWN_MAKE_VALID_RANGE = 40, SPELL_MAKE_VALID_RANGE = 60,
                           HERO_MOVE_MAKE_VALID_RANGE = 100;
    // A finger that has just touched a card or a hero doesn't drag it yet. Seconds, and pixels as a square.
    static constexpr double MIN_CARD_TOUCH_TIME = 0.125, MIN_HERO_TOUCH_TIME = 0.1;
    static constexpr float MIN_MOVE_DIST_SQ = 400;

    explicit BattleTouchHandler(FightController& fight) : fight_(fight) {}

    void HandleTouchBegin(const Vec2& point);
    void HandleTouchMove(const Engine::TransformGesture& gesture);
    void HandleTouchEnd(const Vec2& point);
    void HandleTouchCancelled();
    // Explains the card at the point.
    void HandleLongTouch(const Vec2& point);

    // Lets the player use things only within a circle. Heroes can still go everywhere.
    void RestrictTouchArea(const Vec2& levelPoint, float radius) { restriction_ = {levelPoint, radius * radius}; }
    void UnrestrictTouchArea() { restriction_.reset(); }

    void CloseContext();
    void ResetBattle();

private:
    struct Restriction {
        Vec2 center;
        float radiusSq;
    };

    bool AcceptsTouches() const;
    const BattleCard* ActiveCard() const;
    void HandleHeroIconTouched(HeroIcon& icon);
    void SelectTower(TowerModel& tower);
    // Shows where the card or the hero would go.
    void MovePointer(const Vec2& levelPoint);
    void MoveTowerPointer(const Vec2& levelPoint, bool isInside);
    void UseCard(const BattleCard& card, Vec2 levelPoint);
    void SendHero(UnitModel& hero, Vec2 levelPoint);

    UnitModel* HeroHitTest(const Vec2& levelPoint, float& distanceSq) const;
    TowerModel* TowerHitTest(const Vec2& levelPoint, float& distanceSq) const;
    TowerSlot* TowerSlotHitTest(const Vec2& levelPoint) const;

    FightController& fight_;
    std::optional<Restriction> restriction_;

    // --- The touch
    bool touchInProgress_ = false;
    bool ignoreThisTouch_ = false;  // it began when the battle didn't accept touches
    Vec2 pointerStart_{0, 0};
    double touchTime_ = 0;          // real time at which it began
    bool startedPanPinch_ = false;  // it has moved the view
    bool pointerMoved_ = false;     // it is a drag
    bool cardFirstTap_ = false;     // it began on a card
    bool cardReTap_ = false;        // it began on the card that was selected
    TowerModel* activeTower_ = nullptr;

    // --- What is selected
    bool doPanPinch_ = true;  // nothing is: a drag moves the view
    bool pointerValid_ = false;
    Engine::Ref<HeroIcon> activeHeroIcon_;
    Engine::Ref<TowerSlot> snapTowerSlot_;
};

}  // namespace Qarn
