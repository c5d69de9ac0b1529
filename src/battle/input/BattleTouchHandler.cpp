#include "battle/input/BattleTouchHandler.h"

#include <limits>

#include "audio/AudioManager.h"
#include "battle/BattleEvents.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/HeroIcon.h"
#include "battle/hud/field/BattlePointer.h"
#include "battle/hud/field/BattlePointersController.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/input/BattleCameraController.h"
#include "battle/towers/TowerSlot.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "engine/Time.h"
#include "engine/input/Gestures.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "spells/SpellType.h"

namespace Qarn {

using Engine::Vec2;

namespace {

void PlaySfx(SFX effect) { GameManager::Instance()->AudioManager()->PlaySfx(effect); }

float SquareDistance(const Vec2& a, const Vec2& b) { return glm::dot(a - b, a - b); }

// Returns the candidate nearest to the point, or null if none is within the radius.
template <class Candidates, class PositionOf>
auto* Nearest(Candidates&& candidates, const Vec2& point, float& distanceSq, PositionOf positionOf) {
    std::remove_reference_t<decltype(*&*std::begin(candidates))>* nearest = nullptr;
    for (auto& candidate : candidates) {
        const std::optional<Vec2> position = positionOf(candidate);
        if (!position) continue;
        const float distance = SquareDistance(*position, point);
        if (distance >= distanceSq) continue;
        distanceSq = distance;
        nearest = &candidate;
    }
    return nearest;
}

// Returns the point, or a near one where units can walk.
std::optional<Vec2> NearestValid(const CollisionMapLevelData& map, Vec2 point, float range) {
    return map.MakeValidRange(point, range) ? std::optional(point) : std::nullopt;
}

}  // namespace

// --- What is at a point

UnitModel* BattleTouchHandler::HeroHitTest(const Vec2& levelPoint, float& distanceSq) const {
    distanceSq = UNIT_TEST_RADIUS_SQ;
    auto* hero = Nearest(fight_.UnitsController().Heroes(), levelPoint, distanceSq,
                         [](const UnitModel* unit) -> std::optional<Vec2> {
                             if (unit->Dead()) return std::nullopt;
                             return unit->LevelPosition() + unit->Type().touchPt;
                         });
    return hero ? *hero : nullptr;
}

TowerModel* BattleTouchHandler::TowerHitTest(const Vec2& levelPoint, float& distanceSq) const {
    distanceSq = TOWER_TEST_RADIUS_SQ;
    return Nearest(fight_.TowersController().Towers(), levelPoint, distanceSq,
                   [](const TowerModel& tower) -> std::optional<Vec2> {
                       if (tower.TargetAllegiance() != Allegiance::ENEMY) return std::nullopt;
                       return tower.LevelPosition() + tower.Type().center;
                   });
}

TowerSlot* BattleTouchHandler::TowerSlotHitTest(const Vec2& levelPoint) const {
    float distanceSq = TOWER_TEST_RADIUS_SQ;
    auto* slot = Nearest(fight_.TowerSlotsController().TowerSlots(), levelPoint, distanceSq,
                         [](const TowerSlot* free) -> std::optional<Vec2> { return free->LevelPosition(); });
    return slot ? *slot : nullptr;
}

const BattleCard* BattleTouchHandler::ActiveCard() const { return fight_.BattleCardsController().ActiveCard(); }

bool BattleTouchHandler::AcceptsTouches() const {
    return fight_.BattleInitialized() && !fight_.BattlePaused() && !fight_.BattleEnded();
}

// --- A touch from its beginning to its end

void BattleTouchHandler::HandleTouchBegin(const Vec2& point) {
    if (touchInProgress_) return;
    ignoreThisTouch_ = !AcceptsTouches();
    if (ignoreThisTouch_) return;
    touchInProgress_ = true;
    startedPanPinch_ = pointerMoved_ = cardReTap_ = false;
    cardFirstTap_ = true;
    pointerStart_ = point;
    touchTime_ = Engine::Time::RealNow();

    if (const BattleCard* card = fight_.BattleOverlay().CardAt(point)) {
        cardReTap_ = card == ActiveCard();
        fight_.CloseContext();
        doPanPinch_ = false;
        if (card->IsCastable(fight_.CurrentMana())) {
            PlaySfx(SFX::CARD_SELECT);
            fight_.BattleCardsController().SetActiveCard(card);
            pointerValid_ = false;
        } else {
            PlaySfx(SFX::BUZZ);
            fight_.BattleOverlay().ShowWhyNotCastable(*card);
        }
        return;
    }
    const Vec2 levelPoint = fight_.BattleCameraController().ScreenPointToLevelPoint(point);
    if (ActiveCard()) {
        cardFirstTap_ = false;
        pointerMoved_ = true;
        return MovePointer(levelPoint);
    }
    if (HeroIcon* icon = fight_.BattleOverlay().HeroIconAt(point)) return HandleHeroIconTouched(*icon);

    float heroDistanceSq, towerDistanceSq;
    UnitModel* hero = HeroHitTest(levelPoint, heroDistanceSq);
    TowerModel* tower = TowerHitTest(levelPoint, towerDistanceSq);
    if (hero && (!tower || heroDistanceSq < towerDistanceSq || tower->Type().isBase)) {
        const bool wasActive = hero == fight_.UnitsController().ActiveHero();
        fight_.CloseContext();
        if (wasActive) return;
        doPanPinch_ = false;
        fight_.UnitsController().ActivateHero(*hero);
        fight_.BattleOverlay().SelectHeroIcon(*hero);
        pointerValid_ = false;
        return;
    }
    activeTower_ = tower;
    cardFirstTap_ = false;
    pointerMoved_ = true;
    MovePointer(levelPoint);
}

void BattleTouchHandler::HandleHeroIconTouched(HeroIcon& icon) {
    UnitModel& hero = icon.Hero();
    if (hero.Dead()) {  // there is no way yet to pay for an early revival
        PlaySfx(SFX::BUZZ);
        return fight_.CloseContext();
    }
    UnitsController& units = fight_.UnitsController();
    if (&hero == units.ActiveHero() || &icon == activeHeroIcon_.Get()) return fight_.CloseContext();
    if (units.ActiveHero()) fight_.CloseContext();
    activeHeroIcon_ = &icon;
    icon.Select();
    units.ActivateHero(hero);
}

void BattleTouchHandler::HandleTouchMove(const Engine::TransformGesture& gesture) {
    if (ignoreThisTouch_ || !touchInProgress_) return;
    if (doPanPinch_) {
        if (!startedPanPinch_) fight_.CloseContext();
        startedPanPinch_ = true;
        return fight_.BattleCameraController().HandlePanPinchGesture(gesture);
    }
    const Vec2& point = gesture.ScreenPosition();
    const double elapsed = Engine::Time::RealNow() - touchTime_;
    if (ActiveCard()) {
        const bool isOnCards = fight_.BattleOverlay().CardAt(point) != nullptr;
        if (isOnCards || (cardFirstTap_ && elapsed < MIN_CARD_TOUCH_TIME)) {
            fight_.PointersController().HidePointer(true);
            fight_.RangeCirclesController().HideOldRangeCircle();
            snapTowerSlot_ = nullptr;
            return;
        }
    } else if (fight_.UnitsController().ActiveHero() && !pointerMoved_) {
        if (elapsed <= MIN_HERO_TOUCH_TIME && SquareDistance(point, pointerStart_) <= MIN_MOVE_DIST_SQ) return;
    }
    pointerMoved_ = true;
    MovePointer(fight_.BattleCameraController().ScreenPointToLevelPoint(point));
}

void BattleTouchHandler::HandleTouchEnd(const Vec2& point) {
    if (ignoreThisTouch_ || !touchInProgress_) return;
    touchInProgress_ = false;
    if (doPanPinch_) fight_.BattleCameraController().CompletePanPinchGesture();
    const Vec2 levelPoint = fight_.BattleCameraController().ScreenPointToLevelPoint(point);

    if (const BattleCard* card = ActiveCard()) {
        if (!pointerMoved_) {
            if (cardReTap_) return fight_.CloseContext();
            return fight_.PointersController().HidePointer(true);  // the card stays in hand for the next touch
        }
        // Since the card was taken, it may have been frozen, or the mana spent on an upgrade.
        const bool canUse = card->IsCastable(fight_.CurrentMana()) && !fight_.BattleOverlay().CardAt(point);
        if (canUse && pointerValid_) UseCard(*card, levelPoint);
        return fight_.CloseContext();
    }
    UnitModel* hero = fight_.UnitsController().ActiveHero();
    if (activeHeroIcon_) {
        doPanPinch_ = false;
        activeHeroIcon_ = nullptr;
        pointerValid_ = false;
        return;  // the hero stays selected for the next touch
    }
    if (hero) {
        float distanceSq;
        if (hero->Frozen() || (!pointerMoved_ && HeroHitTest(levelPoint, distanceSq) == hero)) {
            return fight_.PointersController().HidePointer(true);
        }
        SendHero(*hero, levelPoint);
        return fight_.CloseContext();
    }
    if (activeTower_ && !startedPanPinch_) return SelectTower(*activeTower_);
    fight_.CloseContext();
}

void BattleTouchHandler::HandleTouchCancelled() {
    touchInProgress_ = ignoreThisTouch_ = false;
    fight_.BattleCameraController().CancelGestures();
    fight_.CloseContext();
}

void BattleTouchHandler::HandleLongTouch(const Vec2& point) {
    if (!AcceptsTouches()) return;
    const BattleCard* card = fight_.BattleOverlay().CardAt(point);
    if (!card || !fight_.BattleOverlay().ShowCardDetails(*card)) return;
    PlaySfx(SFX::BUTTON3);
    HandleTouchCancelled();
}

void BattleTouchHandler::SelectTower(TowerModel& tower) {
    fight_.CloseContext();
    fight_.BattleOverlay().ShowTowerUpgradeBox(tower);
}

// --- Where things go

void BattleTouchHandler::MovePointer(const Vec2& levelPoint) {
    BattlePointersController& pointers = fight_.PointersController();
    const bool isInside = !restriction_ || SquareDistance(restriction_->center, levelPoint) < restriction_->radiusSq;
    const CollisionMapLevelData& map = fight_.Level().CollisionMap();

    if (const BattleCard* card = ActiveCard()) {
        const Card& playerCard = card->GetCard();
        if (playerCard.GetTowerType()) {
            MoveTowerPointer(levelPoint, isInside);
        } else if (const UnitType* unit = playerCard.GetUnitType()) {
            if (!pointers.ActivePointer()) pointers.CreatePointer(*unit, levelPoint);
            pointerValid_ = isInside && NearestValid(map, levelPoint, HERO_SPAWN_MAKE_VALID_RANGE).has_value();
        } else if (const SpellType* spell = playerCard.GetSpellType()) {
            RangeCirclesController& circles = fight_.RangeCirclesController();
            if (!pointers.ActivePointer()) {
                pointers.CreatePointer(levelPoint);
                if (spell->radius > 0) circles.ShowRange(0, spell->radius, levelPoint);
            }
            pointerValid_ = isInside && (spell->HasFlag(SpellFlag::FULLSCREEN) ||
                                         NearestValid(map, levelPoint, SPELL_MAKE_VALID_RANGE).has_value());
            if (circles.HasActiveCircle()) circles.SetCurrentRangeCirclePosition(levelPoint);
        }
        if (!snapTowerSlot_) pointers.ActivePointer()->SetPosition(levelPoint);
    } else if (const UnitModel* hero = fight_.UnitsController().ActiveHero()) {
        if (fight_.UnitsController().SnapNearestEnemy(levelPoint, *hero) && isInside) {
            pointers.HidePointer(false);
        } else {
            const std::optional<Vec2> valid = NearestValid(map, levelPoint, HERO_MOVE_MAKE_VALID_RANGE);
            if (!pointers.ActivePointer()) pointers.CreatePointer(levelPoint);
            pointerValid_ = valid.has_value();
            pointers.ActivePointer()->SetPosition(valid.value_or(levelPoint));
        }
    }
    if (BattlePointer* pointer = pointers.ActivePointer()) pointer->SetValid(pointerValid_);
}

void BattleTouchHandler::MoveTowerPointer(const Vec2& levelPoint, bool isInside) {
    BattlePointersController& pointers = fight_.PointersController();
    const TowerType& tower = *ActiveCard()->GetCard().GetTowerType();
    TowerSlot* previous = snapTowerSlot_.Get();
    snapTowerSlot_ = isInside ? TowerSlotHitTest(levelPoint) : nullptr;
    if (!snapTowerSlot_) {
        fight_.RangeCirclesController().HideOldRangeCircle();
        if (previous || !pointers.ActivePointer()) pointers.CreatePointer(tower, levelPoint);
        pointerValid_ = false;
    } else if (snapTowerSlot_.Get() != previous) {
        pointers.CreatePointer(tower, snapTowerSlot_->LevelPosition(), false);
        fight_.RangeCirclesController().ShowRange(tower.minRange, tower.maxRange, snapTowerSlot_->LevelPosition());
        pointerValid_ = true;
    }
}

void BattleTouchHandler::UseCard(const BattleCard& card, Vec2 levelPoint) {
    const Card& playerCard = card.GetCard();
    PlaySfx(SFX::CARD_USE);
    if (playerCard.GetTowerType()) {
        if (snapTowerSlot_) fight_.PlaceTower(*snapTowerSlot_);
    } else if (playerCard.GetUnitType()) {
        fight_.UseActiveHeroCard(
            NearestValid(fight_.Level().CollisionMap(), levelPoint, HERO_SPAWN_MAKE_VALID_RANGE).value_or(levelPoint));
    } else {
        fight_.UseActiveSpellCard(levelPoint);
    }
}

void BattleTouchHandler::SendHero(UnitModel& hero, Vec2 levelPoint) {
    UnitsController& units = fight_.UnitsController();
    if (UnitModel* enemy = units.SnapNearestEnemy(levelPoint, hero)) {
        PlaySfx(SFX::UNIT_MOVE);
        return hero.TrackSnappedEnemy(*enemy, units.Enemies());
    }
    hero.trackedUnit = nullptr;
    if (!pointerValid_) {
        PlaySfx(SFX::BUZZ);
        return;
    }
    PlaySfx(SFX::UNIT_MOVE);
    hero.Relocate(levelPoint, true, true);
    GlobalNotifier::Instance().Trigger(HeroMovedEvent());
}

void BattleTouchHandler::CloseContext() {
    pointerValid_ = false;
    activeTower_ = nullptr;
    activeHeroIcon_ = nullptr;
    snapTowerSlot_ = nullptr;
    doPanPinch_ = true;
}

void BattleTouchHandler::ResetBattle() { touchInProgress_ = ignoreThisTouch_ = false; }

}  // namespace Qarn
