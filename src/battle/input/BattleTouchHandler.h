#pragma once

#include <optional>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"

namespace Engine {
class Touch;
class TransformGesture;
}  // namespace Engine

namespace Qarn {

class BattleCard;
class FightController;
class HeroIcon;
class TowerModel;
class TowerSlot;
class UnitModel;

// Decides what the player's touches in a battle mean: playing a card, sending a hero, selecting a tower, or moving the
// view. Points are in pixels of the screen or, where they are called level points, in units of the map.
//
// A card or a hero can be dragged onto the field, or tapped first, and used by the next touch on the field. Only one
// finger does this. Other fingers can only help it to zoom.
class BattleTouchHandler {
    using Vec2 = Engine::Vec2;
    using Touch = Engine::Touch;

public:
    // How near a touch has to be, in units of the map, as squares.
    static constexpr float UNIT_TEST_RADIUS_SQ = 2500, TOWER_TEST_RADIUS_SQ = 5625;
    // How far from a touch a unit may be put, if there is an obstacle.
    static constexpr float HERO_SPAWN_MAKE_VALID_RANGE = 40, SPELL_MAKE_VALID_RANGE = 60,
                           HERO_MOVE_MAKE_VALID_RANGE = 100;
    // A finger that has just touched a card doesn't drag it yet. In seconds.
    static constexpr float MIN_CARD_TOUCH_TIME = 0.125f;
    // How far a finger has to move before the view follows, so that a careless tap is still a tap.
    static constexpr float MIN_PAN_CENTIMETRES = 0.25f;

    explicit BattleTouchHandler(FightController& fight) : fight_(fight) {}

    void HandleTouchBegin(Touch& touch);
    void HandleTouchMove(Touch& touch);
    void HandleTouchEnd(Touch& touch);
    void HandleTouchCancelled(const Touch& touch);
    // Explains the card at the point.
    void HandleLongTouch(const Vec2& point);
    // Whether the gesture moves the view, because the player holds nothing.
    bool MovesView(const Engine::TransformGesture& gesture);

    // Lets the player use things only within a circle. Heroes can still go everywhere.
    void RestrictTouchArea(const Vec2& levelPoint, float radius) { restriction_ = {levelPoint, radius * radius}; }
    void UnrestrictTouchArea() { restriction_.reset(); }

    // Ignores the finger that is down, and drops what it holds.
    void CancelTouch();
    void CloseContext();

private:
    struct Restriction {
        Vec2 center;
        float radiusSq;
    };

    bool AcceptsTouches() const;
    const BattleCard* ActiveCard() const;
    UnitModel* ActiveHero() const;

    void HandleCardTouched(const BattleCard& card);
    void HandleHeroTouched(UnitModel& hero);
    void Revive(HeroIcon& icon);
    void HandleFieldTouched(const Vec2& levelPoint);

    // Shows where the card or the hero would go.
    void MovePointer(const Vec2& levelPoint);
    void MoveCardPointer(const BattleCard& card, const Vec2& levelPoint);
    void MoveTowerPointer(const BattleCard& card, const Vec2& levelPoint, bool isInside);
    void MoveHeroPointer(const UnitModel& hero, const Vec2& levelPoint);
    void HidePointer();

    void DropCard(const BattleCard& card, const Vec2& point);
    void UseCard(const BattleCard& card, const Vec2& levelPoint);
    void SendHero(UnitModel& hero, const Vec2& levelPoint);
    void SelectTower(TowerModel& tower);

    // Whether the finger is on the hero, or among the cards and hero icons, so that it sends the hero nowhere.
    bool KeepsHero(const UnitModel& hero, const Vec2& point) const;
    UnitModel* HeroHitTest(const Vec2& levelPoint, float& distanceSq) const;
    TowerModel* TowerHitTest(const Vec2& levelPoint, float& distanceSq) const;
    TowerSlot* TowerSlotHitTest(const Vec2& levelPoint) const;

    FightController& fight_;
    std::optional<Restriction> restriction_;

    // --- The touch
    Engine::Ref<Touch> finger_;     // null while there is none that counts
    bool startedPanPinch_ = false;  // it has moved the view
    bool pointerMoved_ = false;     // it is a drag
    bool cardFirstTap_ = false;     // it began on a card
    bool reTap_ = false;            // it began on the card or the hero that was selected
    TowerModel* activeTower_ = nullptr;
    Engine::Ref<HeroIcon> deadHero_;

    // --- What the player holds would go here
    bool pointerValid_ = false;
    Engine::Ref<TowerSlot> snapTowerSlot_;
};

}  // namespace Qarn
