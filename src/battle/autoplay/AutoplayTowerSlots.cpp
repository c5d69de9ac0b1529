/*
 * Measures how much of the paths a tower at a given place would cover, and answers auto-play's
 * questions about reach, support and isolation from that. Places are judged once and cached, free
 * slots by slot and tower type, standing towers by their order. Judging also updates the reach per
 * path that IsInReachOfTowers compares with. AddNewTowers has to run after towers were built and
 * before GetForTower, and ResetBattle before the next battle, since the caches hold addresses and
 * indices of this one. Distances along a path count from its end.
 */
#include "battle/autoplay/AutoplayTowerSlots.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/hub/FightController.h"
#include "battle/towers/TowersController.h"
#include "levels/scene/TowerSlot.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::Vec2;

namespace {

constexpr float TOWER_RANGE_TOLERANCE = 20, COVER_MINIMUM_DISTANCE = 24;
constexpr float TOWER_RANGE_TOLERANCE_SINGLE = 80, TOWER_RANGE_TOLERANCE_CLUSTER = 40;
constexpr float HERO_EARLIEST_SUPPORT_DISTANCE_ADJUSTMENT = 48;
constexpr float ISOLATED_TOWER_SLOT_MAGIC_DISTANCE = 350, ISOLATED_TOWER_SLOT_MAGIC_RANGE = 150;

// The part of a path that is within a range.
struct Cover {
    float length = 0;
    // These start values lose against any real crossing, and show later that there was none.
    float nearest = AutoplayTowerSlot::NOT_COVERED, farthest = -1;  // distances from the end of the path
};

// Adds up the parts of the segments inside the circle. Coefficients run from 0 to 1 along a
// segment: -0.5 and 1.5 are clamped to its full length, 1.2 and 1.6 to nothing. The nearest and
// farthest distances come only from real crossings, so the caller has to handle path ends inside
// the circle.
Cover CoverOf(const Pathway& path, const Vec2& center, float range) {
    Cover cover;
    const auto& nodes = path.PathNodes();
    for (std::size_t i = 0; i + 1 < nodes.size() && range > 0; ++i) {
        const auto crossing = Geometrics::AlcIntersection(nodes[i].point, nodes[i + 1].point, center, range);
        if (crossing.count < 2) continue;
        const float begin = std::clamp(crossing.coefficient0, 0.0f, 1.0f);
        const float end = std::clamp(crossing.coefficient1, 0.0f, 1.0f);
        cover.length += std::abs(end - begin) * nodes[i].length;
        for (const float coefficient : {crossing.coefficient0, crossing.coefficient1}) {
            if (coefficient < 0 || coefficient > 1) continue;
            const float distance = nodes[i].nodeDistance - coefficient * nodes[i].length;
            cover.nearest = std::min(cover.nearest, distance);
            cover.farthest = std::max(cover.farthest, distance);
        }
    }
    return cover;
}

bool IsWithin(const Vec2& a, const Vec2& b, float range) {
    // Squaring would turn a negative range into a positive one, so it is ruled out first.
    return range > 0 && Geometrics::AsqDist(a, b) < range * range;
}

}  // namespace

void AutoplayTowerSlots::ResetBattle() {
    towerSlotCache_.clear();
    towerCache_.clear();
    earliestSupport_.clear();
}

void AutoplayTowerSlots::AddNewTowers() {
    const auto& towers = fight_.TowersController().Towers();
    // Relies on new towers being appended, since the cache continues at its own size.
    for (std::size_t i = towerCache_.size(); i < towers.size(); ++i) {
        const bool isSupport = towers[i].TargetAllegiance() == Allegiance::ENEMY;
        towerCache_.push_back(CreateAutoplayTowerSlot(towers[i].Type(), towers[i].LevelPosition(), isSupport));
    }
}

const AutoplayTowerSlot& AutoplayTowerSlots::GetForLevelTowerSlot(const TowerSlot& slot, const TowerType& type) {
    const std::pair key(&slot, &type);
    const auto known = towerSlotCache_.find(key);
    if (known != towerSlotCache_.end()) return known->second;
    // The tower is only imagined, so it must not extend the reach of the standing ones.
    return towerSlotCache_.emplace(key, CreateAutoplayTowerSlot(type, slot.LevelPosition(), false)).first->second;
}

AutoplayTowerSlot AutoplayTowerSlots::CreateAutoplayTowerSlot(const TowerType& type, const Vec2& position,
                                                              bool isSupport) {
    const auto& paths = fight_.Level().Paths();
    AutoplayTowerSlot slot;
    slot.pathCoverMinDist.assign(paths.size(), AutoplayTowerSlot::NOT_COVERED);
    earliestSupport_.resize(std::max(earliestSupport_.size(), paths.size()), -1);
    float start = 1, end = 1;  // the distance to the nearest start and end of a covered path, as shares of the path
    float coveredLength = 0;
    int coveredPaths = 0, allPaths = 0;
    for (std::size_t i = 0; i < paths.size(); ++i) {
        const Pathway& path = *paths[i];
        // Short paths stay uncovered and unjudged, and don't spoil a choke point.
        if (path.TotalLength() < MIN_PATH_LENGTH) continue;
        ++allPaths;
        Cover cover = CoverOf(path, position, type.maxRange - TOWER_RANGE_TOLERANCE);
        if (IsWithin(path.PathNodes().back().point, position, type.maxRange)) cover.nearest = 0;
        if (IsWithin(path.PathNodes().front().point, position, type.maxRange)) cover.farthest = path.TotalLength();
        // Zero marks the path as judged, even if no tower supports it yet. From then on, heroes
        // wait for a tower there.
        earliestSupport_[i] = std::max({earliestSupport_[i], 0.0f, isSupport ? cover.farthest : 0});

        constexpr float TooNear = 0.25f;  // what the tower can't hit counts so much against the place
        // With 200 in range, 80 of it too near, 180 count.
        const float length = cover.length - TooNear * CoverOf(path, position, type.minRange).length;
        coveredLength += length;
        if (length < COVER_MINIMUM_DISTANCE) {
            slot.chokePoint = false;
            continue;
        }
        ++coveredPaths;
        slot.pathCoverMinDist[i] = cover.nearest;
        const float left = path.DistanceAtPoint(position) / path.TotalLength();
        start = std::min(start, 1 - left);
        end = std::min(end, left);
    }
    // The lines overlap: a place at 0.3 of its only path is both front and middle. Without a
    // covered path, start and end stay 1 and no line applies.
    slot.frontLine = start < 0.45f;
    slot.midLine = start > 0.25f && end < 0.75f;
    slot.backLine = end < 0.45f;
    const float shareOfPaths = allPaths > 0 ? static_cast<float>(coveredPaths) / static_cast<float>(allPaths) : 1;
    // Compares the covered length with half the circumference of the range, then favors places
    // near the start and those covering many paths. Range 100, length 157, start 0.3 and all paths
    // give about 0.5 * 0.85 * 1 = 0.43.
    slot.factor = coveredLength / (std::max(type.maxRange, 1.0f) * std::numbers::pi_v<float>)*(1 - start / 2) *
                  (1 + shareOfPaths) / 2;
    return slot;
}

float AutoplayTowerSlots::CalculateIsolation(const Vec2& point) const {
    float isolation = std::numeric_limits<float>::max();
    for (const auto& path : fight_.Level().Paths()) {
        const auto [sqDistance, distanceToEnd] = path->PointTest(point);
        const float distance = std::sqrt(sqDistance);
        const bool isNearEnd =
            distance < ISOLATED_TOWER_SLOT_MAGIC_RANGE && distanceToEnd < ISOLATED_TOWER_SLOT_MAGIC_DISTANCE;
        // Near the end, a distance of 120 counts as 30.
        isolation = std::min(isolation, isNearEnd ? distance / 4 : distance);
    }
    return isolation;
}

bool AutoplayTowerSlots::IsInReachOfTowers(std::size_t path, float distance) const {
    // The enemy must be 48 inside the reach: if that is 600, heroes may come from 552 on.
    return path >= earliestSupport_.size() || earliestSupport_[path] < 0 ||
           earliestSupport_[path] >= distance + HERO_EARLIEST_SUPPORT_DISTANCE_ADJUSTMENT;
}

bool AutoplayTowerSlots::IsPointSupported(const Vec2& point, float extraRange) const {
    return std::ranges::any_of(fight_.TowersController().Towers(), [&](const TowerModel& tower) {
        const VersusAIHints& hints = tower.Type().versusAIHints;
        // Supporting towers don't count, so they can't justify each other.
        return IsPlayersTower(tower) && !hints.HasFlag(VersusAIMask::SUPPORT) &&
               IsWithin(tower.LevelPosition(), point, tower.MaxRange() - GetTowerRangeTolerance(hints) + extraRange);
    });
}

bool AutoplayTowerSlots::IsPlayersTower(const TowerModel& tower) {
    return !tower.Type().isBase && tower.TargetAllegiance() == Allegiance::ENEMY;
}

float AutoplayTowerSlots::GetTowerRangeTolerance(const VersusAIHints& hints) {
    return hints.HasFlag(VersusAIMask::CLUSTER) ? TOWER_RANGE_TOLERANCE_CLUSTER : TOWER_RANGE_TOLERANCE_SINGLE;
}

}  // namespace Qarn
