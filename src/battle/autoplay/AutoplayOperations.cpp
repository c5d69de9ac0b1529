// What auto-play could do while nobody is about to get through.
#include <algorithm>
#include <array>
#include <numeric>

#include "battle/autoplay/AutoplayLogic.h"
#include "battle/autoplay/VersusAICluster.h"
#include "battle/deck/BattleCard.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/TowerSlot.h"
#include "spells/SpellType.h"

namespace Qarn {

using Engine::Vec2;

// Tries the generators in order and stops at the first that leaves something in operations_, so
// weights only compete within one kind of action. A gate that loses its draw, or whose generator
// finds nothing, passes the turn on. If each generator had something to offer, building would get
// 0.8 of the turns, isolated towers 0.2 * 0.75 = 0.15 and heroes 0.05 * 0.5 = 0.025. The list has
// to be empty beforehand, or the first gate ends the search.
void AutoplayLogic::GenerateOperations() {
    if (!lastResortEnemies_.empty()) return GenerateLastResortOperations();
    struct Gate {
        float probability;
        void (AutoplayLogic::*generate)();
    };
    for (const Gate& gate : {
             Gate{0.8f, &AutoplayLogic::GenerateBuildTowerOperations},
             {0.75f, &AutoplayLogic::GenerateBuildIsolatedTowerOperations},
             {0.5f, &AutoplayLogic::GenerateDeployUnitAgainstOperations},
             {0.75f, &AutoplayLogic::GenerateUpgradeTowerOperations},
             {0.75f, &AutoplayLogic::GenerateCastSpellOperations},
         }) {
        if (random_.Float() < gate.probability) (this->*gate.generate)();
        if (!operations_.empty()) return;
    }
}

// --- Towers

void AutoplayLogic::GenerateBuildTowerOperations() {
    using enum VersusAIMask;
    // The parts of the paths where towers belong. Places there stay for cards that prefer them.
    struct Line {
        VersusAIMask flag;
        bool AutoplayTowerSlot::* isThere;
        bool isWanted = false;
    };
    std::array lines{Line{FRONT_LINE, &AutoplayTowerSlot::frontLine}, Line{MID_LINE, &AutoplayTowerSlot::midLine},
                     Line{BACK_LINE, &AutoplayTowerSlot::backLine}};
    bool hasClusterCard = false;
    for (const BattleCard* card : usableCards_) {
        const TowerType* type = card->GetCard().GetTowerType();
        if (!type) continue;
        // One usable tower card that asks for a line is enough to make it wanted. A line nobody
        // asks for costs the other cards nothing.
        for (Line& line : lines) line.isWanted |= type->versusAIHints.HasFlag(line.flag);
        hasClusterCard |= type->versusAIHints.HasFlag(CLUSTER);
    }
    // Lowers the worth of a place for each line where card and place disagree. If the card wants
    // only the back line, and the place is only at a front line that another card wants, both
    // lines count: 0.25 * 0.25 = 1/16 of the factor is left.
    const auto factorOf = [&](const AutoplayTowerSlot& place, const VersusAIHints& hints) {
        constexpr float WrongLine = 0.25f, ChokePointForOthers = 0.5f;
        float factor = place.factor;
        for (const Line& line : lines) {
            const bool isThere = place.*line.isThere, belongsThere = hints.HasFlag(line.flag);
            if (isThere ? !belongsThere && line.isWanted : belongsThere) factor *= WrongLine;
        }
        // Places that cover all paths are kept for towers that hit several enemies, but only while
        // such a card is usable.
        return place.chokePoint && !hints.HasFlag(CLUSTER) && hasClusterCard ? factor * ChokePointForOthers : factor;
    };

    // As an unsigned number, an index of -1 is larger than any wave. The points then come from the
    // field, and wave + 1 wraps to 0, so the first wave still counts as the next one.
    const auto wave = static_cast<std::size_t>(fight_.WaveController().CurrentWaveIndex());
    const auto& waves = levelInfo_.WavePoints();
    // The enemies on the field are counted only if the level info doesn't know the current wave.
    // Otherwise this stays empty and isn't read.
    const AutoplayLevelInfo::PathPoints livePoints =
        wave < waves.size() ? AutoplayLevelInfo::PathPoints() : PointsOnPath();
    constexpr float NextWave = 0.7f;
    for (const BattleCard* card : usableCards_) {
        const TowerType* type = card->GetCard().GetTowerType();
        if (!type || type->versusAIHints.HasFlag(LAST_RESORT_ONLY) || type->versusAIHints.HasFlag(ISOLATED)) continue;
        const VersusAIHints& hints = type->versusAIHints;
        for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) {
            // The reference outlives later calls, because adding to a std::map doesn't move its
            // elements.
            const AutoplayTowerSlot& place = towerSlots_.GetForLevelTowerSlot(*slot, *type);
            float factor = factorOf(place, hints);
            constexpr float Unsupported = 0.25f;
            const float tolerance = AutoplayTowerSlots::GetTowerRangeTolerance(hints);
            // The tolerance of the new tower is given back as extra range. Between two towers
            // without CLUSTER it cancels the other tower's own reserve, so the full range of that
            // tower counts.
            if (hints.HasFlag(SUPPORT) && !towerSlots_.IsPointSupported(slot->LevelPosition(), tolerance)) {
                factor *= Unsupported;
            }
            // Adds an operation for each path with points that the place covers, weighted by the
            // path's share of the wave. With 30 and 10 points, the paths get 0.75 and 0.25. Paths
            // without points are skipped before the division, so a wave whose points are all zero
            // adds nothing. The same card and slot can be added several times, once per path and
            // wave.
            const auto add = [&](const AutoplayLevelInfo::PathPoints& points, float waveFactor) {
                const float total = std::accumulate(points.begin(), points.end(), 0.0f);
                for (std::size_t path = 0; path < points.size(); ++path) {
                    if (points[path] <= 0 || !place.Covers(path)) continue;
                    operations_.push_back(
                        {.action = VersusAIOperation::BuildTower{*card, *slot},
                         .weight = points[path] / total * factor * waveFactor * levelInfo_.CalcFactor(path, hints)});
                }
            };
            add(wave < waves.size() ? waves[wave] : livePoints, 1);
            if (wave + 1 < waves.size()) add(waves[wave + 1], NextWave);
        }
    }
}

// In endless battles only one wave is known, so it counts with the enemies on the field. All paths count if there are
// none.
AutoplayLevelInfo::PathPoints AutoplayLogic::PointsOnPath() const {
    AutoplayLevelInfo::PathPoints points(fight_.Level().Paths().size());
    for (const UnitModel* enemy : fight_.UnitsController().Enemies()) {
        // Enemies and spawns whose path isn't one of the level's get an index out of range and
        // don't count.
        const std::size_t path = AutoplayLevelInfo::IndexOf(enemy->Path(), fight_.Level());
        // The full health counts, even if the enemy is already wounded.
        if (path < points.size() && !enemy->Dead()) points[path] += enemy->MaxHealth();
    }
    if (fight_.WaveController().IsEndless()) {
        for (const SpawnUnitData& spawn : fight_.WaveController().CurrentWave().spawns) {
            const std::size_t path = AutoplayLevelInfo::IndexOf(spawn.path, fight_.Level());
            if (path < points.size()) points[path] += spawn.type->health * UnitType::PowerOfLevel(spawn.powerLevel);
        }
    }
    const bool isEmpty = std::ranges::all_of(points, [](float health) { return health <= 0; });
    // Equal points keep the total above zero, so towers can be built while the field is empty.
    // With four paths, each gets a share of 0.25.
    if (isEmpty) std::ranges::fill(points, 1.0f);
    return points;
}

void AutoplayLogic::GenerateBuildIsolatedTowerOperations() {
    // Without paths, the isolation of each point would be the largest float, which is no use as a
    // weight.
    if (fight_.Level().Paths().empty()) return;
    for (const BattleCard* card : usableCards_) {
        const TowerType* type = card->GetCard().GetTowerType();
        if (!type || !type->versusAIHints.HasFlag(VersusAIMask::ISOLATED)) continue;
        for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) {
            // This weight is a distance, not a share like that of other towers. They don't meet in
            // one list, because GenerateOperations stops after the first generator that finds
            // something.
            operations_.push_back({.action = VersusAIOperation::BuildTower{*card, *slot},
                                   .weight = towerSlots_.CalculateIsolation(slot->LevelPosition())});
        }
    }
}

void AutoplayLogic::GenerateUpgradeTowerOperations() {
    std::size_t index = 0;
    for (TowerModel& tower : fight_.TowersController().Towers()) {
        // The index has to advance for each tower, used or not, since the places are stored in the
        // order of the towers. AddNewTowers must have seen all of them, as GetForTower doesn't
        // check the index.
        const AutoplayTowerSlot& place = towerSlots_.GetForTower(index++);
        const std::size_t paths = std::min(place.pathCoverMinDist.size(), farthestEnemies_.size());
        float suitability = 0;
        int covered = 0;
        bool isUseful = false;
        for (std::size_t path = 0; path < paths; ++path) {
            if (!place.Covers(path)) continue;
            // Both are distances from the end of the path. If the tower covers the path down to
            // 200, a last enemy at 500 still has to pass it, but one at 150 is already beyond.
            isUseful |= place.pathCoverMinDist[path] < farthestEnemies_[path];  // somebody still has to pass the tower
            suitability += levelInfo_.CalcFactor(path, tower.Type().versusAIHints);
            ++covered;
        }
        // A useful tower covers at least one path, so this never divides by zero. The factors of
        // the covered paths are averaged: 1 and 0.5 give 0.75.
        if (isUseful) AddUpgrades(tower, place.factor * suitability / static_cast<float>(covered));
    }
    if (!operations_.empty()) return;
    // The mana would be left over. The player may have built towers that only just reach a path.
    index = 0;
    for (TowerModel& tower : fight_.TowersController().Towers()) {
        const auto& covered = towerSlots_.GetForTower(index++).pathCoverMinDist;
        // Only towers that cover no path at all get this second chance. Those whose enemies have
        // all passed are still left out.
        if (std::ranges::count(covered, AutoplayTowerSlot::NOT_COVERED) == std::ssize(covered)) AddUpgrades(tower, 1);
    }
}

// Adds an operation for each upgrade path whose next level exists and can be paid with the current
// mana.
void AutoplayLogic::AddUpgrades(TowerModel& tower, float towerWeight) {
    using enum VersusAIMask;
    if (!AutoplayTowerSlots::IsPlayersTower(tower)) return;
    const VersusAIHints& hints = tower.Type().versusAIHints;
    const std::size_t count = tower.Type().upgrades.size();
    for (std::size_t i = 0; i < count; ++i) {
        const TowerUpgradeLevel* next = tower.GetNextUpgradeLevel(i);
        if (!next || next->cost > fight_.ManaController().CurrentMana()) continue;
        bool hasOther = false;
        // Looks for progress on any path but this one, so the first path of a tower isn't affected
        // by its own rank.
        for (std::size_t other = 0; other < count; ++other) {
            hasOther |= other != i && tower.GetUpgradeRank(other) > 0;
        }
        constexpr float Synergy = 2, Discord = 0.25f;
        float weight = towerWeight;
        if (hasOther && hints.HasFlag(TOWER_UPGRADE_SYNERGY)) weight *= Synergy;
        // Discord only hinders the start of a further path. With rank 1 on path 0, the first level
        // of path 1 counts a quarter, while path 0 keeps its full weight. Synergy also favors
        // paths that have been started.
        if (hasOther && hints.HasFlag(TOWER_UPGRADE_DISCORD) && tower.GetUpgradeRank(i) == 0) weight *= Discord;
        if (hints.towerUpgradeFactors) {
            const float* factor = hints.towerUpgradeFactors->Find(static_cast<std::int32_t>(i));
            if (factor) weight *= *factor;
        }
        operations_.push_back({.action = VersusAIOperation::UpgradeTower{tower, i}, .weight = weight});
    }
}

// --- Heroes

void AutoplayLogic::GenerateDeployUnitAgainstOperations() {
    if (!mostAdvancedEnemy_) return;
    const std::size_t path = AutoplayLevelInfo::IndexOf(mostAdvancedEnemy_->Path(), fight_.Level());
    Vec2 point = mostAdvancedEnemy_->LevelPosition();
    // Heroes wait until the enemy is where towers can help them, or past that.
    if (!towerSlots_.IsInReachOfTowers(path, mostAdvancedEnemy_->Dist())) return;
    // The point is the same for all cards, so it is settled once. If there is no valid one, no
    // hero is deployed.
    if (!fight_.Level().CollisionMap().MakeValid(point)) return;
    for (const BattleCard* card : usableCards_) {
        const UnitType* type = card->GetCard().GetUnitType();
        if (!type || type->versusAIHints.HasFlag(VersusAIMask::LAST_RESORT_ONLY)) continue;
        // The weight keeps its default, so no hero card is preferred to another.
        operations_.push_back({.action = VersusAIOperation::DeployUnit{*card, point},
                               .delay = HERO_DELAY,
                               .targetUnit = mostAdvancedEnemy_});
    }
}

// --- Spells

void AutoplayLogic::GenerateCastSpellOperations() {
    using enum VersusAIMask;
    const UnitsController& units = fight_.UnitsController();
    for (const BattleCard* card : usableCards_) {
        const SpellType* spell = card->GetCard().GetSpellType();
        if (!spell || spell->versusAIHints.HasFlag(LAST_RESORT_ONLY)) continue;
        const VersusAIHints& hints = spell->versusAIHints;
        // Such a card pushes everything else aside: earlier operations are dropped and later cards
        // aren't looked at. It goes to a random point in the middle half of the first path and may
        // use the reserve. Without paths, the card follows the usual rules below.
        if (hints.HasFlag(SPAM) && !fight_.Level().Paths().empty()) {
            const Pathway& path = *fight_.Level().Paths().front();
            operations_.clear();
            AddCast(*card, path.PointAtDistance(path.TotalLength() * random_.Range(0.25f, 0.75f)), 1, nullptr, true);
            return;
        }
        // The list counts as it is, including enemies that are dead but still in it.
        if (hints.HasFlag(ENEMY_COUNT) && std::ssize(units.Enemies()) < hints.enemyCount) continue;
        if (hints.HasFlag(TRIGGER_DISTANCE) && mostAdvancedEnemy_) {
            // Dist() runs down towards the end of the path, so 1 - left is the share already
            // walked. With a trigger distance of 0.6, an enemy with 300 of 1000 left has walked
            // 0.7 and the spell may be cast; with 500 left it has to wait.
            const float left = mostAdvancedEnemy_->Dist() / mostAdvancedEnemy_->Path()->TotalLength();
            if (1 - left <= hints.triggerDistance) continue;
        }
        // Spells without TARGET_ALLEGIANCE aren't cast here, unless they are SPAM.
        if (!hints.HasFlag(TARGET_ALLEGIANCE) || (hints.HasFlag(CONSERVE) && IsConserved(*card))) continue;
        const auto& targets = hints.targetAllegiance == Allegiance::ENEMY ? units.Enemies() : units.Defenders();
        if (targets.empty()) continue;
        hints.HasFlag(CLUSTER) ? AddCastAtCluster(*card, targets) : AddCastAtUnit(*card, targets);
    }
}

// Each wave may use its share of the casts. One is kept for emergencies.
bool AutoplayLogic::IsConserved(const BattleCard& card) const {
    const std::int32_t casts = card.GetCard().TypeObject().CastingCount();
    const std::int32_t waves = fight_.WaveController().WaveCount();
    const std::int32_t wave = fight_.WaveController().CurrentWaveIndex();
    // Multiplying first keeps the shares exact until the final rounding down. Six casts in four
    // waves allow 1, 3, 4 and 6 casts in total by the end of each wave, or 0, 2, 3 and 5 with
    // LAST_RESORT. Casts that weren't used carry over. Without a wave count, all but one are
    // allowed.
    std::int32_t allowed = waves > 0 ? casts * (wave + 1) / waves : casts - 1;
    if (card.GetCard().GetVersusAIHints()->HasFlag(VersusAIMask::LAST_RESORT)) --allowed;
    return casts - card.RemainingCasts() >= allowed;
}

void AutoplayLogic::AddCastAtCluster(const BattleCard& card, const std::vector<UnitModel*>& units) {
    using enum VersusAIMask;
    const SpellType& spell = *card.GetCard().GetSpellType();
    const VersusAIHints& hints = spell.versusAIHints;
    // The list is a member that is filled anew for each card, so nothing may stay from the card
    // before.
    clusterPoints_.clear();
    for (const UnitModel* unit : units) {
        // Immunity to melee is what marks a flying unit here.
        const bool isFlying = unit->Type().IsImmune(ImmunityType::MELEE);
        if (unit->Dead() || unit->Safe() || (isFlying && hints.HasFlag(IGNORE_FLYERS))) continue;
        // Units that fight or are frozen stay where they are, so a prediction would miss them.
        const bool isWalking = !unit->Opponent() && !unit->Frozen();
        clusterPoints_.push_back(isWalking && hints.HasFlag(PREDICT) ? PredictUnit(hints, *unit)
                                                                     : unit->LevelPosition());
    }
    if (clusterPoints_.empty()) return;
    const auto clusters =
        VersusAIClusterUtils::GenerateClustersFromPoints(clusterPoints_, spell.radius * hints.rFactor);
    const VersusAICluster largest = VersusAIClusterUtils::GetLargestCluster(clusters);
    constexpr std::int32_t DefaultClusterSize = 3;
    const std::int32_t wanted = hints.HasFlag(CLUSTER_SIZE) ? hints.clusterSize : DefaultClusterSize;
    // A group that is too small is still worth a cast if the final enemies are on the field and
    // all of them fit into one cluster, as nothing larger will come.
    if (largest.count < wanted && !(finalEnemies_ && clusters.size() == 1)) return;
    // The center is an average and may lie on blocked ground even if no unit does. It belongs to
    // no single unit, so there is no target.
    if (IsGoodSpellPoint(hints, largest.center))
        AddCast(card, largest.center, 1, nullptr, hints.HasFlag(OPPORTUNISTIC));
}

void AutoplayLogic::AddCastAtUnit(const BattleCard& card, const std::vector<UnitModel*>& units) {
    using enum VersusAIMask;
    const VersusAIHints& hints = card.GetCard().GetSpellType()->versusAIHints;
    // Draws one unit and gives up if it doesn't qualify, so a card may add nothing although others
    // would. The caller makes sure that the list isn't empty.
    UnitModel& unit = *units[static_cast<std::size_t>(random_.Next(static_cast<std::int32_t>(units.size())))];
    if (unit.Dead() || unit.Safe() || (unit.IsHero() && !hints.HasFlag(TARGET_HEROES)) ||
        (unit.Type().IsImmune(ImmunityType::MELEE) && hints.HasFlag(IGNORE_FLYERS))) {
        return;
    }
    const Vec2 point = hints.HasFlag(PREDICT) && !unit.Opponent() ? PredictUnit(hints, unit) : unit.LevelPosition();
    if (IsGoodSpellPoint(hints, point)) AddCast(card, point, 1, &unit, hints.HasFlag(OPPORTUNISTIC));
}

bool AutoplayLogic::IsGoodSpellPoint(const VersusAIHints& hints, const Vec2& point) const {
    // No extra range is given here, so a supporting spell needs a tower that reaches the point
    // with its reserve to spare.
    return !fight_.Level().CollisionMap().BlockedOrOutside(point) &&
           (!hints.HasFlag(VersusAIMask::SUPPORT) || towerSlots_.IsPointSupported(point, 0));
}

void AutoplayLogic::AddCast(const BattleCard& card, const Vec2& point, float weight, UnitModel* target,
                            bool ignoresReserve) {
    const Vec2 field = fight_.LevelController().battlefield;
    // Casts of SPAM cards come here without a check of the point, so a path that begins or ends
    // outside the battlefield needs the clamp.
    operations_.push_back({.action = VersusAIOperation::CastSpell{card, glm::clamp(point, Vec2(0), field)},
                           .weight = weight,
                           .delay = card.GetCard().GetVersusAIHints()->delayTime,
                           .targetUnit = target,
                           .ignoreManaRestrictions = ignoresReserve});
}

Vec2 AutoplayLogic::PredictUnit(const VersusAIHints& hints, const UnitModel& unit) {
    // On a loop, or without a path, the distance to the end doesn't tell where the unit is going.
    if (!unit.Path() || unit.Path()->Loops()) return unit.LevelPosition();
    // At velocity 60, a modifier of -0.5 and a factor of 2, the unit walks 60 * 0.5 * 2 = 60. From
    // 400 before the end it gets to 340, hence the subtraction below.
    const float way = unit.Type().velocity * (1 + unit.SpeedModifier()) * hints.predictFactor;
    const auto [node, coefficient] = unit.Path()->GetPathNodeCoefficientAtDistance(unit.Dist() - way);
    // The curve is the unit's own, so the point lies on the line it walks and not on the middle of
    // the path.
    return unit.GetBezierConfig(node).BezierEval(coefficient);
}

}  // namespace Qarn
