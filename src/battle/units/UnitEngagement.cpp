/*
 * Pairs units up for fights and keeps count of them. In each step HandleDefender first serves a
 * tracked enemy and otherwise searches for one, and HandleRangedEnemy does the same search for
 * enemies that shoot. Both end in Engage, which sets opponent_ and, for melee, raises the target's
 * hogs_; Disengage takes that back, so the two have to stay in balance. Orders of the player and
 * hits by projectiles only set trackedUnit and clear reload, and the next step acts on them.
 */
#include <cmath>

#include "battle/hub/FightController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/units/UnitModel.h"
#include "battle/units/views/UnitView.h"
#include "shell/utils/Geometrics.h"

// Which unit fights which. Defenders look for enemies, who walk on until a defender stops them. Only enemies that shoot
// look for opponents themselves.
namespace Qarn {

using Engine::Tween;
using Engine::Vec2;

namespace {

// Squares of map distances.
constexpr float SQUARE_ENGAGE_RANGE_RANGED = 2500, SQUARE_ENGAGE_RANGE_MELEE = 10000;
constexpr float SQUARE_PERMIT_ENGAGE_RANGE = 256;  // within which nothing can be in the way
constexpr float SQUARE_ASSIST_RANGE = 22500;
// Compared with a plain dot product and not with AsqDist, so it is a circle of radius 50 around
// the point.
constexpr float DISTANCE_THRESHOLD_TO_GET_ENEMY = 2500;

constexpr float MELEE_RANGE_OFFSET = 4;
constexpr std::int32_t MINIMUM_HOGS_TO_MELEE_ENGAGE = 1;  // who fights so many units is left to them

constexpr float RANGED_ENEMY_RELOAD_BASE_VALUE = 2;
constexpr float FAILED_TO_ENGAGE_RELOAD_TIME = 0.5f;
constexpr float MINIMUM_RELOAD_TIME = 0.25f;
constexpr float BOSS_TRACKED_TIME = 1;

}  // namespace

// --- Opponents

void UnitModel::Engage(UnitModel& target, bool isRanged, bool isManual) {
    // The old opponent has to go before engageRanged_ is overwritten, since Disengage reads that
    // flag to know whether this unit was counted in hogs_.
    Disengage();
    manualEngage_ = isManual;
    engageRanged_ = isRanged;
    opponent_ = &target;
    if (!isRanged) ++target.hogs_;
}

void UnitModel::Disengage() {
    viewTween_.Kill();
    manualEngage_ = false;
    if (opponent_ && !engageRanged_) --opponent_->hogs_;
    opponent_ = nullptr;
}

void UnitModel::EngageUnitRanged(UnitModel& target, bool isManual) {
    Engage(target, true, isManual);
    StopMovement();
    Attack();
}

void UnitModel::EngageUnitMelee(UnitModel& target, bool isManual) {
    Engage(target, false, isManual);
    StopMovement();
    if (CheckMeleeRange(target)) return Attack();
    WalkTo(PositionBeside(target), &UnitModel::Attack);
}

// The unit stays on the side it comes from. With sizes 10 and 14 and a target at x 100, a unit at
// x 60 goes to 76, and one at x 100 or more goes to 124.
Vec2 UnitModel::PositionBeside(const UnitModel& target) const {
    const auto distance = static_cast<float>(type_->size + target.type_->size);
    const Vec2& position = target.levelPosition_;
    return {position.x + (levelPosition_.x < position.x ? -distance : distance), position.y};
}

// Being too close fails as well: with sizes 10 and 14 the units must be more than 20 and less than
// 28 apart in x, and less than 4 in y.
bool UnitModel::CheckMeleeRange(const UnitModel& other) const {
    const auto distance = static_cast<float>(type_->size + other.type_->size);
    const Vec2 way = glm::abs(other.levelPosition_ - levelPosition_);
    return std::abs(way.x - distance) < MELEE_RANGE_OFFSET && way.y < MELEE_RANGE_OFFSET;
}

bool UnitModel::CheckRangedRange(const UnitModel& target) const {
    return Geometrics::AsqDist(levelPosition_, target.levelPosition_) < type_->range * type_->range;
}

void UnitModel::InviteOpponent() {
    UnitModel& opponent = *opponent_;
    // An opponent in a melee, with this unit or another, isn't disturbed, but one that is shooting
    // drops its target to fight back. Without an opponent of its own it is left alone while busy.
    if (opponent.opponent_ ? !opponent.engageRanged_ : opponent.busy_) return;
    opponent.Engage(*this, false, false);
    opponent.StopMovement();
    opponent.AnimateForever(UnitActionType::READY);
    // Half a reload later, so that the blows of the two alternate.
    opponent.RunActionWithDelay(type_->reload / 2, &UnitModel::Attack);
}

void UnitModel::LockOn(UnitModel& enemy, bool isManual) {
    EngageUnitMelee(enemy, isManual);
    if (enemy.opponent_) return;
    enemy.StopMovement();
    enemy.WaitForDefenderLoop(*this);
}

// Checks once per ready animation whether the defender is still coming, and walks on if it died or
// chose another opponent. The wait is a view tween, so Engage on this unit ends it through
// Disengage. A frozen unit doesn't schedule another round.
void UnitModel::WaitForDefenderLoop(UnitModel& defender) {
    if (defender.Dead() || defender.opponent_ != this) return NoOpponent();
    if (frozen_) return;
    Face(defender.levelPosition_);
    AnimateForever(UnitActionType::READY);
    const UnitAction* ready = type_->GetAction(UnitActionType::READY, 0);
    RunViewTween(
        Tween::Call(ready ? AnimationLength(*ready) : 0, this, [this, &defender] { WaitForDefenderLoop(defender); }));
}

// --- Defenders

void UnitModel::HandleDefender(const std::vector<UnitModel*>& enemies, float dt) {
    if (Dead() || summonTimer < 0 || frozen_) return;
    if (trackedUnit && trackedUnit->trackedTimer_ > 0) trackedUnit->trackedTimer_ -= dt;
    if (reload > 0) return;
    // This comes before the busy check, because a defender walking to its tracked enemy on the
    // player's order is busy itself.
    if (trackedUnit) return AttackTrackedUnit();
    if (busy_) return;
    reload = MINIMUM_RELOAD_TIME;

    const CollisionMapLevelData& map = fight_.Level().CollisionMap();
    const bool isFlying = type_->IsImmune(ImmunityType::MELEE);  // and so can't hold anybody
    const float sqEngageRange = type_->isRanged ? SQUARE_ENGAGE_RANGE_RANGED : SQUARE_ENGAGE_RANGE_MELEE;
    struct Candidate {
        float sqDistance;  // only a nearer enemy replaces the candidate
        UnitModel* unit = nullptr;
    };
    // Each distance starts as the limit and shrinks to the nearest enemy found so far. Enemies
    // nobody fights in melee compete for `free`, the others for `assist`; `inRange` also takes
    // those immune to melee, which can only be shot.
    Candidate inRange{type_->range * type_->range}, free{sqEngageRange}, assist{SQUARE_ASSIST_RANGE};
    for (UnitModel* enemy : enemies) {
        const float sqDistance = Geometrics::AsqDist(levelPosition_, enemy->levelPosition_);
        Candidate& melee = enemy->hogs_ < MINIMUM_HOGS_TO_MELEE_ENGAGE ? free : assist;
        const bool isForMelee = sqDistance < melee.sqDistance && !type_->immobile && !isFlying;
        if (!isForMelee && sqDistance >= inRange.sqDistance) continue;
        if (enemy->Dead() || enemy->Safe() || !CanSee(*enemy)) continue;
        if (sqDistance < inRange.sqDistance) inRange = {sqDistance, enemy};
        if (!isForMelee || enemy->type_->IsImmune(ImmunityType::MELEE)) continue;
        if (map.LineClearFrom(levelPosition_, enemy->levelPosition_)) melee = {sqDistance, enemy};
    }

    if (free.unit) {
        // If two defenders fight one enemy and it strikes back at the first, the second may leave
        // for a free enemy. The first stays, and so does anyone the player sent.
        const bool isOpponentTaken =
            opponent_ && opponent_->hogs_ > MINIMUM_HOGS_TO_MELEE_ENGAGE && opponent_->opponent_ != this;
        if (!opponent_ || engageRanged_ || (isOpponentTaken && !manualEngage_)) LockOn(*free.unit, false);
    } else if (opponent_) {
        return;
    } else if (type_->isRanged && inRange.unit) {
        EngageUnitRanged(*inRange.unit, false);
    } else if (assist.unit && assist.unit->opponent_ && hogs_ == 0) {
        EngageUnitMelee(*assist.unit, false);
    }
}

void UnitModel::AttackTrackedUnit() {
    UnitModel& target = *trackedUnit;
    if (target.Dead() || !CanSee(target)) {
        trackedUnit = nullptr;
        return NoOpponent();
    }
    if (type_->isRanged) {
        if (opponent_) return;
        if (CheckRangedRange(target)) return EngageUnitRanged(target, true);
    } else if (target.trackedTimer_ <= 0 && !type_->immobile) {
        const float sqDistance = Geometrics::AsqDist(levelPosition_, target.levelPosition_);
        if (sqDistance < SQUARE_PERMIT_ENGAGE_RANGE ||
            (sqDistance < SQUARE_ENGAGE_RANGE_MELEE &&
             fight_.Level().CollisionMap().LineClearFrom(levelPosition_, target.levelPosition_))) {
            // Keeps other melee defenders from locking on to the same boss for a second.
            if (target.type_->boss) target.trackedTimer_ = BOSS_TRACKED_TIME;
            reload = 0;
            // The walk to the enemy may have set this, and a busy defender would skip its later
            // searches.
            busy_ = false;
            trackedUnit = nullptr;
            return LockOn(target, true);
        }
    }
    reload = FAILED_TO_ENGAGE_RELOAD_TIME;
    // On the player's order the unit ignores enemies on the way and the target's position becomes
    // the one to defend; after a mere projectile hit neither applies.
    if (!Relocate(target.levelPosition_, manualEngage_, manualEngage_)) trackedUnit = nullptr;  // out of reach
}

// --- Orders of the player

UnitModel* UnitModel::GetNearestEnemy(const Vec2& point, const std::vector<UnitModel*>& enemies) const {
    UnitModel* nearest = nullptr;
    float sqNearest = DISTANCE_THRESHOLD_TO_GET_ENEMY;
    for (UnitModel* enemy : enemies) {
        if (enemy->Dead() || enemy->Safe() || !CanSee(*enemy)) continue;
        if (enemy->type_->IsImmune(ImmunityType::MELEE) && !type_->isRanged) continue;
        const Vec2 way = enemy->levelPosition_ + enemy->type_->touchPt - point;
        if (glm::dot(way, way) >= sqNearest) continue;
        nearest = enemy;
        sqNearest = glm::dot(way, way);
    }
    return nearest;
}

// An order against the current opponent lets the fight go on and only marks it as manual.
// Otherwise enemies fighting this unit are sent on. manualEngage_ is set last because Disengage
// clears it.
void UnitModel::TrackSnappedEnemy(UnitModel& enemy, const std::vector<UnitModel*>& enemies) {
    if (trackedUnit == &enemy) return;
    if (opponent_ != &enemy) {
        Disengage();
        for (UnitModel* other : enemies) {
            if (other->opponent_ == this) other->NoOpponent();
        }
        reload = 0;
    }
    trackedUnit = &enemy;
    manualEngage_ = true;
    if (enemy.view_) enemy.view_->ConfirmEnemySelectedHighlight();
}

// --- Shots

void UnitModel::HandleSlugHit(const SlugModel& slug) {
    UnitModel* shooter = slug.Setup().source.unit;
    if (Dead() || allegiance_ != Allegiance::DEFENDER || busy_ || opponent_ || trackedUnit) return;
    if (!shooter || shooter->allegiance_ != Allegiance::ENEMY || !shooter->CheckRangedRange(*this)) return;
    if (shooter->type_->IsImmune(ImmunityType::MELEE) && !type_->isRanged) return;
    trackedUnit = shooter;
    reload = 0;
}

void UnitModel::HandleRangedEnemy(const std::vector<UnitModel*>& defenders) {
    if (Dead() || opponent_ || frozen_ || reload > 0) return;
    if (fight_.Level().CollisionMap().BlockedOrOutside(levelPosition_)) return;
    // Takes the first defender in the list that is in range, not the nearest.
    for (UnitModel* defender : defenders) {
        if (defender->Dead() || !CanSee(*defender) || !CheckRangedRange(*defender)) continue;
        return EngageUnitRanged(*defender, false);
    }
    // The random wait spreads the searches of several shooters over time.
    reload = RANGED_ENEMY_RELOAD_BASE_VALUE * fight_.Random().Float();
}

}  // namespace Qarn
