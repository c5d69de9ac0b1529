// How towers choose their targets.
#include <algorithm>

#include "battle/hub/FightController.h"
#include "battle/towers/TowerModel.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "framework/Logging.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::Vec2;

namespace {

// Factions are bits of a mask; one shared bit is enough for a hit.
bool IsFactionHit(const UnitModel& unit, const TowerSlugData& slug) {
    return (FactionTypeUtils::GetFactionTypeMask(unit.Type().faction) & slug.factionMask) != FactionTypeMask::NONE;
}

// Both limits are exclusive: with a range of 2 to 5, a unit at distance 5 fails because 25 < 25 is
// false.
bool IsInRing(const Vec2& center, const Vec2& point, float minRange, float maxRange) {
    const float sqDistance = Geometrics::AsqDist(center, point);
    return minRange * minRange < sqDistance && sqDistance < maxRange * maxRange;
}

// Towers prefer units with a higher priority, and of several those that are closest to the end of their path.
float GetPriority(const UnitModel& unit, const TowerSlugData& slug) {
    // Yes-or-no answers become 1 or 0, so they form two groups within which the distance decides.
    // For SLOW, a projectile with a modifier of 0.5 prefers a unit at 1 to one already slowed to
    // 0.4.
    switch (slug.targeting) {
        case SlugTargeting::POISON:
            return unit.IsValidForPoisonSlugTargeting();
        case SlugTargeting::SLOW:
            return unit.SpeedModifier() > slug.type.speedModifier;
        case SlugTargeting::BULLSEYE:
            return unit.MaxHealth();
        case SlugTargeting::FREEZE:
            return !unit.Frozen();
        case SlugTargeting::FAVOR:
            return IsFactionHit(unit, slug);
        default:
            return 0;
    }
}

}  // namespace

bool TowerModel::IsInRange(const Vec2& point) const {
    return IsInRing(levelPosition_, point, type_->minRange, maxRange_);
}

// For FAVOR the faction is a preference in GetPriority and not a condition, so units of other
// factions remain possible targets.
bool TowerModel::CanTarget(const TowerSlugData& slug, const UnitModel& unit) const {
    return !unit.Dead() && (slug.targetInvisible || !unit.Invisible()) &&
           (slug.targeting == SlugTargeting::FAVOR || IsFactionHit(unit, slug)) &&
           IsInRing(levelPosition_, unit.LevelPosition(), minRange_, maxRange_) && !unit.Safe();
}

bool TowerModel::HasLineOfSight(const UnitModel& unit) const {
    return fight_.Level().Wallgraph().HasLineOfSight(levelPosition_, unit.LevelPosition());
}

// Unlike FindTarget, this leaves the target icons alone, so it can be asked about any unit without
// side effects.
bool TowerModel::IsTarget(const UnitModel& unit) const {
    const TowerSlugData* slug = GetCurrentSlug();
    return slug && CanTarget(*slug, unit) && HasLineOfSight(unit);
}

UnitModel* TowerModel::FindTarget() {
    const TowerSlugData* slug = GetCurrentSlug();
    if (!slug) return nullptr;
    UnitModel* target = SearchTarget(*slug);
    if (slug->useTargetIcon) UpdateTargetIcon(*slug, target);
    return target;
}

UnitModel* TowerModel::SearchTarget(const TowerSlugData& slug) {
    const UnitsController& controller = fight_.UnitsController();
    const auto& units = targetAllegiance_ == Allegiance::DEFENDER ? controller.Defenders() : controller.Enemies();
    // Relies on the order of the enum: NORMAL must stay the first supported value and NONE the
    // last.
    if (slug.targeting < SlugTargeting::NORMAL || slug.targeting > SlugTargeting::NONE) {
        Brimwick::Logging::LogErrorFormat("Not supported slug targeting {0}", slug.targeting);
        return nullptr;
    }
    if (slug.targeting == SlugTargeting::NONE) return nullptr;
    if (slug.targeting == SlugTargeting::RANDOM) return FindRandomTarget(slug, units);
    // Stays with the previous target as long as it is alive, in range and visible, even if another
    // unit has come closer to the end. Otherwise the normal search follows.
    if (slug.targeting == SlugTargeting::OBSESSIVE && previousTarget_ && CanTarget(slug, *previousTarget_) &&
        HasLineOfSight(*previousTarget_)) {
        return previousTarget_;
    }

    UnitModel* best = nullptr;
    float bestPriority = 0, bestDistance = 0;
    for (UnitModel* unit : units) {
        if (!CanTarget(slug, *unit)) continue;
        const float priority = GetPriority(*unit, slug), distance = unit->Dist();
        // The first unit is taken whatever its values, since the starting zeros mean nothing.
        // Priority 1 at distance 40 beats priority 0 at distance 5; with equal priorities the
        // smaller distance wins, and in a full tie the earlier unit stays.
        const bool isBetter = !best || priority > bestPriority || (priority == bestPriority && distance < bestDistance);
        // Walls are tested last because that takes the longest.
        if (!isBetter || !HasLineOfSight(*unit)) continue;
        best = unit;
        bestPriority = priority;
        bestDistance = distance;
    }
    return best;
}

UnitModel* TowerModel::FindRandomTarget(const TowerSlugData& slug, const std::vector<UnitModel*>& units) {
    // The list is a member so that its memory is reused from search to search; it must be emptied
    // first, or units from the last search could be drawn.
    randomTargetingCandidates_.clear();
    std::ranges::copy_if(units, std::back_inserter(randomTargetingCandidates_),
                         [&](const UnitModel* unit) { return CanTarget(slug, *unit) && HasLineOfSight(*unit); });
    // Checked before the draw, which needs at least one candidate.
    if (randomTargetingCandidates_.empty()) return nullptr;
    const auto count = static_cast<std::int32_t>(randomTargetingCandidates_.size());
    return randomTargetingCandidates_[static_cast<std::size_t>(fight_.Random().Next(count))];
}

void TowerModel::UpdateTargetIcon(const TowerSlugData& slug, UnitModel* target) {
    // An OBSESSIVE tower keeps its icon on an unchanged target. For other kinds it is removed and
    // added again on each search, and without a target it is only removed.
    if (slug.targeting == SlugTargeting::OBSESSIVE && target == markedTarget_) return;
    if (markedTarget_) markedTarget_->RemoveTargetedIcon(*this);
    if (target) target->AddTargetedIcon(*this, slug.targetIcon);
    markedTarget_ = target;
}

}  // namespace Qarn
