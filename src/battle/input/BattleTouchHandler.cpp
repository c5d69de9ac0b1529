/*
 * Follows one finger from press to release and decides whether it plays a card, leads a hero,
 * picks a tower, revives a hero or moves the view. HandleTouchBegin() takes the finger and finds
 * what is under it, moves update the pointer and pointerValid_, and HandleTouchEnd() acts on the
 * result. The held card and hero are asked of their controllers and can outlast a touch, so one
 * tap can take something and the next put it down. The view moves only while neither is held.
 */
#include "battle/input/BattleTouchHandler.h"

#include "audio/AudioManager.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/HeroIcon.h"
#include "battle/hud/field/BattlePointer.h"
#include "battle/hud/field/BattlePointersController.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/input/BattleCameraController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "combat/BattleEvents.h"
#include "engine/input/Gestures.h"
#include "levels/scene/TowerSlot.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "spells/SpellType.h"

namespace Qarn {

using Engine::Touch, Engine::Vec2;

namespace {

float SquareDistance(const Vec2& a, const Vec2& b) { return glm::dot(a - b, a - b); }

// Remembers which of several things is nearest to a point.
template <class T>
struct Nearest {
    const Vec2& point;
    float distanceSq;  // at first, how near it has to be
    T* found = nullptr;

    // Each hit lowers the limit for the next: with 100 at first, a candidate at 64 is taken and
    // one at 81 is then refused. At equal distances the earlier one stays.
    void Try(T& candidate, const Vec2& position) {
        const float candidateDistanceSq = SquareDistance(point, position);
        if (candidateDistanceSq >= distanceSq) return;
        distanceSq = candidateDistanceSq;
        found = &candidate;
    }
};

}  // namespace

// --- What is at a point

UnitModel* BattleTouchHandler::HeroHitTest(const Vec2& levelPoint, float& distanceSq) const {
    Nearest<UnitModel> nearest{levelPoint, UNIT_TEST_RADIUS_SQ};
    for (UnitModel* hero : fight_.UnitsController().Heroes()) {
        if (!hero->Dead()) nearest.Try(*hero, hero->LevelPosition() + hero->Type().touchPt);
    }
    // Without a hit this is still the square of the test radius, so callers have to look at the
    // returned pointer first.
    distanceSq = nearest.distanceSq;
    return nearest.found;
}

TowerModel* BattleTouchHandler::TowerHitTest(const Vec2& levelPoint, float& distanceSq) const {
    Nearest<TowerModel> nearest{levelPoint, TOWER_TEST_RADIUS_SQ};
    for (TowerModel& tower : fight_.TowersController().Towers()) {
        if (tower.TargetAllegiance() == Allegiance::ENEMY) {
            nearest.Try(tower, tower.LevelPosition() + tower.Type().center);
        }
    }
    distanceSq = nearest.distanceSq;
    return nearest.found;
}

TowerSlot* BattleTouchHandler::TowerSlotHitTest(const Vec2& levelPoint) const {
    Nearest<TowerSlot> nearest{levelPoint, TOWER_TEST_RADIUS_SQ};
    for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) nearest.Try(*slot, slot->LevelPosition());
    return nearest.found;
}

// Tells whether a release at this screen point leaves the hero selected instead of sending it
// somewhere. The distance is only needed for the call.
bool BattleTouchHandler::KeepsHero(const UnitModel& hero, const Vec2& point) const {
    float distanceSq;
    return fight_.BattleOverlay().HeroIconAt(point) || fight_.BattleOverlay().IsOnCardBar(point) ||
           HeroHitTest(fight_.BattleCameraController().ScreenPointToLevelPoint(point), distanceSq) == &hero;
}

const BattleCard* BattleTouchHandler::ActiveCard() const { return fight_.BattleCardsController().ActiveCard(); }
UnitModel* BattleTouchHandler::ActiveHero() const { return fight_.UnitsController().ActiveHero(); }

// Checked when a touch begins and for a long touch. Moves and releases go by finger_, which a
// refused touch doesn't become.
bool BattleTouchHandler::AcceptsTouches() const {
    return fight_.BattleInitialized() && !fight_.BattlePaused() && !fight_.BattleEnded() &&
           !fight_.CutSceneController().IsPlayingCutscene();
}

// --- A touch from its beginning to its end

void BattleTouchHandler::HandleTouchBegin(Touch& touch) {
    if (!AcceptsTouches()) return;
    const Vec2& point = touch.Position();
    const BattleCard* card = fight_.BattleOverlay().CardAt(point);
    HeroIcon* icon = fight_.BattleOverlay().HeroIconAt(point);
    if (finger_) {
        // A thumb that rests on the field doesn't keep another finger from taking a card.
        const bool isHolding = ActiveCard() || ActiveHero();
        if (isHolding || (!card && !icon)) return;
        // Also completes a pan by the first finger, before the flags below are cleared.
        CancelTouch();
    }
    finger_ = &touch;
    // pointerMoved_ means that the release acts on its place, reTap_ that the touch began on what
    // was already held.
    startedPanPinch_ = pointerMoved_ = cardFirstTap_ = reTap_ = false;
    if (card) return HandleCardTouched(*card);
    if (icon && icon->Hero().Dead()) {
        fight_.CloseContext();
        deadHero_ = icon;
        return;
    }
    if (icon) return HandleHeroTouched(icon->Hero());
    if (fight_.BattleOverlay().IsOnCardBar(point)) {
        // On an empty slot or between the cards. The finger can only put down what the player holds.
        pointerMoved_ = true;
        if (!ActiveCard() && !ActiveHero()) CancelTouch();
        return;
    }
    HandleFieldTouched(fight_.BattleCameraController().ScreenPointToLevelPoint(point));
}

void BattleTouchHandler::HandleCardTouched(const BattleCard& card) {
    cardFirstTap_ = true;
    // Compared before CloseContext(), which puts down the held card.
    reTap_ = &card == ActiveCard();
    fight_.CloseContext();
    if (card.IsCastable(fight_.ManaController().CurrentMana())) {
        Audio().PlaySfx(SFX::CARD_SELECT);
        fight_.BattleCardsController().SetActiveCard(&card);
    } else {
        fight_.BattleOverlay().ShowWhyNotCastable(card);
        // Lets go of the finger, so its moves and its release are ignored.
        finger_ = nullptr;
    }
}

void BattleTouchHandler::HandleHeroTouched(UnitModel& hero) {
    reTap_ = &hero == ActiveHero();
    // The hero stays active for now. HandleTouchEnd() puts it down if the finger hasn't left it,
    // and otherwise goes on as usual.
    if (reTap_) return;
    fight_.CloseContext();
    fight_.UnitsController().ActivateHero(hero);
    fight_.BattleOverlay().SelectHeroIcon(hero);
}

void BattleTouchHandler::Revive(HeroIcon& icon) {
    fight_.CloseContext();
    Audio().PlaySfx(icon.TryRevive() ? SFX::PAY_WITH_GEMS : SFX::BUZZ);
}

void BattleTouchHandler::HandleFieldTouched(const Vec2& levelPoint) {
    // With a card in hand, heroes and towers aren't looked for and the touch only aims.
    if (!ActiveCard()) {
        float heroDistanceSq, towerDistanceSq;
        UnitModel* hero = HeroHitTest(levelPoint, heroDistanceSq);
        TowerModel* tower = TowerHitTest(levelPoint, towerDistanceSq);
        // The nearer one wins: a hero at 90 loses to a tower at 40, both squared, unless that is
        // the base, which gives way to a hero within reach.
        if (hero && (!tower || heroDistanceSq < towerDistanceSq || tower->Type().isBase)) {
            return HandleHeroTouched(*hero);
        }
        activeTower_ = tower;
        if (!tower) fight_.BattleTriggersController().CheckTapTriggers(levelPoint);
    }
    // Even without a move, a tap on the field chooses a place.
    pointerMoved_ = true;
    MovePointer(levelPoint);
}

void BattleTouchHandler::HandleTouchMove(Touch& touch) {
    if (&touch != finger_.Get() || deadHero_) return;
    const Vec2& point = touch.Position();
    if (ActiveCard()) {
        // A card taken by this touch isn't aimed at once. As pointerMoved_ stays unset, a short,
        // shaky tap leaves the card in hand for the next touch.
        const bool isTooEarly = cardFirstTap_ && touch.Seconds() < MIN_CARD_TOUCH_TIME;
        if (isTooEarly || fight_.BattleOverlay().IsOnCardBar(point)) return HidePointer();
    } else if (const UnitModel* hero = ActiveHero()) {
        if (KeepsHero(*hero, point)) return HidePointer();
    }
    pointerMoved_ = true;
    MovePointer(fight_.BattleCameraController().ScreenPointToLevelPoint(point));
}

// Not a plain query: the first time it agrees, it marks the touch as a pan and closes the context.
// A single finger has to travel the minimum first, two fingers don't. From then on the release
// completes the pan and selects nothing.
bool BattleTouchHandler::MovesView(const Engine::TransformGesture& gesture) {
    if (!finger_ || ActiveCard() || ActiveHero() || deadHero_) return false;
    if (startedPanPinch_) return true;
    const float minTravel = MIN_PAN_CENTIMETRES * Engine::Touches::PixelsPerCentimetre();
    if (gesture.FingerCount() == 1 && finger_->Travel() < minTravel) return false;
    startedPanPinch_ = true;
    fight_.CloseContext();
    return true;
}

void BattleTouchHandler::HandleTouchEnd(Touch& touch) {
    if (&touch != finger_.Get()) return;
    finger_ = nullptr;
    if (startedPanPinch_) return fight_.BattleCameraController().CompletePanPinchGesture();
    const Vec2& point = touch.Position();
    // Who wants to drag a dead hero onto the field doesn't mean to pay.
    if (deadHero_) return fight_.BattleOverlay().HeroIconAt(point) == deadHero_ ? Revive(*deadHero_) : CloseContext();
    if (const BattleCard* card = ActiveCard()) {
        if (pointerMoved_) return DropCard(*card, point);
        // Released without aiming, the card stays active unless it was held before: then this is
        // the second tap, which puts it down.
        if (reTap_) fight_.CloseContext();
        return;  // the next touch uses the card
    }
    if (UnitModel* hero = ActiveHero()) {
        if (reTap_ && !pointerMoved_) return fight_.CloseContext();  // a second tap puts the hero down
        if (hero->Frozen() || !pointerMoved_ || KeepsHero(*hero, point)) return HidePointer();
        SendHero(*hero, fight_.BattleCameraController().ScreenPointToLevelPoint(point));
    } else if (activeTower_) {
        return SelectTower(*activeTower_);
    }
    fight_.CloseContext();
}

void BattleTouchHandler::HandleTouchCancelled(const Touch& touch) {
    if (&touch == finger_.Get()) CancelTouch();
}

// Unlike a release, this uses no card and sends no hero. A pan is still completed, so that the
// camera can settle at a fitting zoom.
void BattleTouchHandler::CancelTouch() {
    if (!finger_) return;
    finger_ = nullptr;
    if (startedPanPinch_) fight_.BattleCameraController().CompletePanPinchGesture();
    fight_.CloseContext();
}

void BattleTouchHandler::HandleLongTouch(const Vec2& point) {
    if (!AcceptsTouches()) return;
    const BattleCard* card = fight_.BattleOverlay().CardAt(point);
    if (!card) return;
    fight_.BattleOverlay().ShowCardDetails(*card);
    // Otherwise the release would count as a tap on the card.
    CancelTouch();
}

// Forgets only what this class keeps about targets. What is held is put down through fight_.
void BattleTouchHandler::CloseContext() {
    pointerValid_ = false;
    activeTower_ = nullptr;
    deadHero_ = nullptr;
    snapTowerSlot_ = nullptr;
}

// --- Where things would go

void BattleTouchHandler::MovePointer(const Vec2& levelPoint) {
    if (const BattleCard* card = ActiveCard()) {
        MoveCardPointer(*card, levelPoint);
    } else if (const UnitModel* hero = ActiveHero()) {
        MoveHeroPointer(*hero, levelPoint);
    }
    if (BattlePointer* pointer = fight_.PointersController().ActivePointer()) pointer->SetValid(pointerValid_);
}

void BattleTouchHandler::MoveCardPointer(const BattleCard& card, const Vec2& levelPoint) {
    // Strictly inside the circle if one is set; without a restriction the whole map counts.
    const bool isInside = !restriction_ || SquareDistance(restriction_->center, levelPoint) < restriction_->radiusSq;
    if (card.GetCard().GetTowerType()) return MoveTowerPointer(card, levelPoint, isInside);

    BattlePointersController& pointers = fight_.PointersController();
    const CollisionMapLevelData& map = fight_.Level().CollisionMap();
    Vec2 valid = levelPoint;
    if (const UnitType* unit = card.GetCard().GetUnitType()) {
        if (!pointers.ActivePointer()) pointers.CreatePointer(*unit, levelPoint);
        // MakeValidRange() may move its argument, so it gets a copy. Only the result counts here:
        // the pointer stays at the finger, and UseCard() corrects the place later.
        pointerValid_ = isInside && map.MakeValidRange(valid, HERO_SPAWN_MAKE_VALID_RANGE);
    } else if (const SpellType* spell = card.GetCard().GetSpellType()) {
        RangeCirclesController& circles = fight_.RangeCirclesController();
        if (!pointers.ActivePointer()) {
            pointers.CreatePointer(levelPoint);
            if (spell->radius > 0) circles.ShowRange(0, spell->radius, levelPoint);
        }
        if (circles.HasActiveCircle()) circles.SetCurrentRangeCirclePosition(levelPoint);
        pointerValid_ =
            isInside && (spell->HasFlag(SpellFlag::FULLSCREEN) || map.MakeValidRange(valid, SPELL_MAKE_VALID_RANGE));
    }
    if (BattlePointer* pointer = pointers.ActivePointer()) pointer->SetPosition(levelPoint);
}

void BattleTouchHandler::MoveTowerPointer(const BattleCard& card, const Vec2& levelPoint, bool isInside) {
    BattlePointersController& pointers = fight_.PointersController();
    const TowerType& tower = *card.GetCard().GetTowerType();
    const bool wasOnSlot = pointerValid_;  // auto-play may have built there meanwhile
    TowerSlot* previous = snapTowerSlot_.Get();
    TowerSlot* slot = isInside ? TowerSlotHitTest(levelPoint) : nullptr;
    snapTowerSlot_ = slot;
    pointerValid_ = slot != nullptr;
    if (!slot) {
        fight_.RangeCirclesController().HideOldRangeCircle();
        if (wasOnSlot || !pointers.ActivePointer()) pointers.CreatePointer(tower, levelPoint);
        pointers.ActivePointer()->SetPosition(levelPoint);
    } else if (slot != previous) {
        // Made once on arrival at a slot, where it stays while the finger is near.
        pointers.CreatePointer(tower, slot->LevelPosition(), false);
        fight_.RangeCirclesController().ShowRange(tower.minRange, tower.maxRange, slot->LevelPosition());
    }
}

void BattleTouchHandler::MoveHeroPointer(const UnitModel& hero, const Vec2& levelPoint) {
    BattlePointersController& pointers = fight_.PointersController();
    // pointerValid_ keeps its old value here, which is why SendHero() has to look for an enemy
    // before it reads it.
    if (fight_.UnitsController().SnapNearestEnemy(levelPoint, hero)) return pointers.HidePointer(false);
    Vec2 valid = levelPoint;
    pointerValid_ = fight_.Level().CollisionMap().MakeValidRange(valid, HERO_MOVE_MAKE_VALID_RANGE);
    if (!pointers.ActivePointer()) pointers.CreatePointer(valid);
    pointers.ActivePointer()->SetPosition(valid);
}

// The player still holds the card or the hero.
void BattleTouchHandler::HidePointer() {
    fight_.PointersController().HidePointer(true);
    if (ActiveCard()) fight_.RangeCirclesController().HideOldRangeCircle();
    // A return to the same slot then counts as an arrival and draws the pointer and circle again.
    snapTowerSlot_ = nullptr;
}

// --- What the player does

void BattleTouchHandler::DropCard(const BattleCard& card, const Vec2& point) {
    if (fight_.BattleOverlay().IsOnCardBar(point)) return fight_.CloseContext();
    const Vec2 levelPoint = fight_.BattleCameraController().ScreenPointToLevelPoint(point);
    // Tests the place of the release itself, as the last move may have been elsewhere or the slot
    // taken since.
    MovePointer(levelPoint);
    if (!card.IsCastable(fight_.ManaController().CurrentMana())) {
        // Since the card was taken, it may have been frozen, or the mana spent on an upgrade.
        fight_.BattleOverlay().ShowWhyNotCastable(card);
    } else if (pointerValid_) {
        UseCard(card, levelPoint);
    } else {
        fight_.BattleOverlay().ShowWhyNotHere(card);
    }
    // Comes after UseCard(), which still needs snapTowerSlot_.
    fight_.CloseContext();
}

// Needs pointerValid_ to be true for this point: for a tower it means that snapTowerSlot_ is set.
// A unit is moved to a valid place, while a spell goes where the finger was.
void BattleTouchHandler::UseCard(const BattleCard& card, const Vec2& levelPoint) {
    Audio().PlaySfx(SFX::CARD_USE);
    if (card.GetCard().GetTowerType()) {
        fight_.PlaceTower(card, *snapTowerSlot_);
    } else if (card.GetCard().GetUnitType()) {
        Vec2 valid = levelPoint;
        fight_.Level().CollisionMap().MakeValid(valid);
        fight_.UseActiveHeroCard(card, valid);
    } else {
        fight_.UseActiveSpellCard(card, levelPoint);
    }
}

void BattleTouchHandler::SendHero(UnitModel& hero, const Vec2& levelPoint) {
    MovePointer(levelPoint);
    UnitsController& units = fight_.UnitsController();
    // An enemy near the point takes precedence over the ground, even where the hero couldn't
    // stand.
    if (UnitModel* enemy = units.SnapNearestEnemy(levelPoint, hero)) {
        Audio().PlaySfx(SFX::UNIT_MOVE);
        hero.TrackSnappedEnemy(*enemy, units.Enemies());
        return GlobalNotifier::Instance().Trigger(HeroMovedEvent());
    }
    // Stops following an earlier enemy, even if the place then turns out to be invalid.
    hero.trackedUnit = nullptr;
    if (!pointerValid_) return Audio().PlaySfx(SFX::BUZZ);
    Audio().PlaySfx(SFX::UNIT_MOVE);
    hero.Relocate(levelPoint, true, true);
    GlobalNotifier::Instance().Trigger(HeroMovedEvent());
}

void BattleTouchHandler::SelectTower(TowerModel& tower) {
    fight_.CloseContext();
    fight_.BattleOverlay().ShowTowerUpgradeBox(tower);
}

}  // namespace Qarn
