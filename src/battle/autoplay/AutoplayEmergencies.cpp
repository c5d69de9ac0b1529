// What auto-play does about single enemies: those who are about to get through, and those whom heroes should fight.
#include <algorithm>
#include <array>
#include <limits>
#include <utility>

#include "battle/autoplay/AutoplayLogic.h"
#include "battle/deck/BattleCard.h"
#include "battle/hub/FightController.h"
#include "battle/spells/PlacedSpells.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "levels/scene/TowerSlot.h"
#include "shell/utils/Geometrics.h"
#include "spells/SpellType.h"

namespace Qarn {

using Engine::Vec2;

namespace {

constexpr float MAX_HERO_RELOAD = 0.5f;  // a hero who is busy for longer isn't sent anywhere

// Shared by AddFarHeroes and ControlHeroes, so that both pass over the same frozen, dead or busy
// heroes.
bool CanBeSent(const UnitModel& hero) { return !hero.Frozen() && !hero.Dead() && hero.reload <= MAX_HERO_RELOAD; }

}  // namespace

// --- Emergencies

void AutoplayLogic::GenerateLastResortOperations() {
    // The enemy with the shortest way left is handled first; equal distances keep the order in
    // which ProcessEnemyPaths found them.
    std::ranges::stable_sort(lastResortEnemies_, {}, &AutoplayLastResortTarget::distance);
    for (const AutoplayLastResortTarget& target : lastResortEnemies_) {
        // Decide enters an enemy here after acting on him with a delay. Until UpdateTick has
        // counted that down, he gets no second answer, and the next target has its turn.
        const bool isDealtWith = std::ranges::count(lastResortDelays_, target.unit, &LastResortDelay::first) > 0;
        if (!isDealtWith) GenerateLastResortAgainstOperations(target);
        // Once a target has produced operations, the farther ones wait. Otherwise the random
        // choice could answer a less urgent enemy first.
        if (!operations_.empty()) return;
    }
}

void AutoplayLogic::GenerateLastResortAgainstOperations(const AutoplayLastResortTarget& target) {
    using enum VersusAIMask;
    UnitModel& unit = *target.unit;
    const UnitType& type = unit.Type();
    // A trap that can catch him is answer enough. Nothing is added, so the caller goes on to the
    // next target.
    if (fight_.TrapsController().AnyOf([&](const TrapModel& trap) { return trap.CanCatch(unit); })) return;

    constexpr float SQR_NEARBY_DISTANCE = 1600;
    constexpr std::int32_t MinCrowd = 4;
    const auto& enemies = fight_.UnitsController().Enemies();
    // The squared limit of 1600 is a distance of 40. The unit counts itself, so three others near
    // it make a crowd.
    const bool isCrowd =
        std::ranges::count_if(enemies, [&](const UnitModel* enemy) {
            return !enemy->Dead() && !enemy->Safe() &&
                   Geometrics::AsqDist(enemy->LevelPosition(), unit.LevelPosition()) < SQR_NEARBY_DISTANCE;
        }) >= MinCrowd;
    // An enemy with 300 left and a velocity of 60 has 5 seconds. One who doesn't move has no time
    // limit, and the check also avoids a division by zero.
    const float secondsLeft = type.velocity > 0 ? target.distance / type.velocity : std::numeric_limits<float>::max();
    const bool isHandledByTower = IsHandledByTower(target, secondsLeft, isCrowd);
    // These hints describe this one enemy and not his path. The sniper hint stays false, so cards
    // get no bonus against bosses here.
    const AutoplayHints targetHints{.resistPhysical = type.resist[DamageType::PHYSICAL] > 0,
                                    .resistMagic = type.resist[DamageType::MAGIC] > 0,
                                    .resistPoison = type.resist[DamageType::POISON] > 0,
                                    .factionMask = FactionTypeUtils::GetFactionTypeMask(type.faction)};
    for (const BattleCard* card : usableCards_) {
        const VersusAIHints& hints = *card->GetCard().GetVersusAIHints();
        if (!hints.HasFlag(LAST_RESORT)) continue;
        if (hints.HasFlag(IGNORE_FLYERS) && type.IsImmune(ImmunityType::MELEE)) continue;
        // Cards marked to defer are kept back while a tower can cope; the others are offered
        // anyway.
        if (hints.HasFlag(LAST_RESORT_DEFER) && isHandledByTower) continue;
        const bool isSpell = card->GetCard().GetSpellType();
        // A spell that takes 3 seconds to act is useless against an enemy who is through in 2.
        if (isSpell && hints.HasFlag(ACTIVATION_TIME) && secondsLeft < hints.activationTime) continue;
        constexpr float RightSize = 5;  // cards against crowds are for crowds, and the others for single enemies
        float weight = hints.lastResortAffinity * targetHints.CalcFactor(hints);
        // Both sides true or both false is a match. An affinity of 2 against a resistance gives 2
        // * 0.125 = 0.25, and a match raises it to 1.25. PickOperation uses the fourth power, so a
        // match is chosen 625 times as often as the same card without it.
        if (isCrowd == hints.HasFlag(CLUSTER)) weight *= RightSize;
        // A card that wants 10 enemies keeps 0.4 of its weight when there are 4. The whole enemy
        // list counts here, not just those near the target.
        if (hints.HasFlag(ENEMY_COUNT) && hints.enemyCount > std::ssize(enemies)) {
            weight *= static_cast<float>(enemies.size()) / static_cast<float>(hints.enemyCount);
        }
        AddLastResortCard(*card, unit, weight);
    }
    AddFarHeroes(unit);
}

// Turns a card into at most one operation, depending on whether it is a tower, a unit or a spell.
// If no suitable place is found, it adds nothing. What it adds may be done even while
// PickOperation saves mana.
void AutoplayLogic::AddLastResortCard(const BattleCard& card, UnitModel& unit, float weight) {
    constexpr float DEPLOY_MAKE_VALID_RANGE = 24, CAST_MAKE_VALID_RANGE = 32;
    const CollisionMapLevelData& map = fight_.Level().CollisionMap();
    Vec2 point = unit.LevelPosition();
    if (const TowerType* tower = card.GetCard().GetTowerType()) {
        const auto sqDistance = [&](const TowerSlot* slot) {
            return Geometrics::AsqDist(slot->LevelPosition(), point);
        };
        const auto& slots = fight_.TowerSlotsController().TowerSlots();
        const auto nearest = std::ranges::min_element(slots, {}, sqDistance);
        // The slot nearest to the enemy must reach him where he stands now. With a maxRange of 150
        // and a tolerance of 20, it has to be less than 130 away.
        const float range = tower->maxRange - AutoplayTowerSlots::GetTowerRangeTolerance(tower->versusAIHints);
        // The end check has to come before nearest is dereferenced. A range of zero or less must
        // be refused separately, since squaring would turn a negative one into a positive limit.
        if (nearest == slots.end() || range <= 0 || sqDistance(*nearest) >= range * range) return;
        operations_.push_back({.action = VersusAIOperation::BuildTower{card, **nearest},
                               .weight = weight,
                               .targetUnit = &unit,
                               .ignoreManaRestrictions = true});
    } else if (card.GetCard().GetUnitType()) {
        if (!map.MakeValidRange(point, DEPLOY_MAKE_VALID_RANGE)) return;
        // The delay makes Decide pause for 1.5 seconds and keeps this enemy from being an
        // emergency for as long, which gives the unit time to act.
        operations_.push_back({.action = VersusAIOperation::DeployUnit{card, point},
                               .weight = weight,
                               .delay = HERO_DELAY,
                               .targetUnit = &unit,
                               .ignoreManaRestrictions = true});
    } else if (const SpellType* spell = card.GetCard().GetSpellType()) {
        // Prediction comes before the range check, so that the point that is checked is the one
        // where the spell will land.
        if (spell->versusAIHints.HasFlag(VersusAIMask::PREDICT)) point = PredictUnit(spell->versusAIHints, unit);
        if (!map.MakeValidRange(point, CAST_MAKE_VALID_RANGE)) return;
        constexpr float AlreadyCast = 0.25f;
        // A spell of which some casts are used up gets a quarter of its weight, and so 1/256 of
        // its chance. This keeps auto-play from spending all casts in a row when there are other
        // answers.
        const bool isUntouched = card.RemainingCasts() == card.GetCard().TypeObject().CastingCount();
        AddCast(card, point, isUntouched ? weight : weight * AlreadyCast, &unit, true);
    }
}

bool AutoplayLogic::IsHandledByTower(const AutoplayLastResortTarget& target, float secondsLeft, bool isCrowd) const {
    return std::ranges::any_of(fight_.TowersController().Towers(), [&](const TowerModel& tower) {
        constexpr float AimingTime = 1, WideBlast = 40;
        const TowerSlugData* slug = tower.GetCurrentSlug();
        if (!slug || !AutoplayTowerSlots::IsPlayersTower(tower) || !tower.IsTarget(*target.unit)) return false;
        // With several free enemies at the same path end, one shot must be able to hit them
        // together: they have to be a crowd, and the blast must be wider than 40.
        if (target.count > 1 && !(isCrowd && slug->type.blast > WideBlast)) return false;
        const float distance = Geometrics::ADist(tower.LevelPosition(), target.unit->LevelPosition());
        // A slug with a fixed time takes that long at any distance. Otherwise 200 units at an
        // invVelocity of 0.005 take 1 second.
        const float flight = slug->type.time > 0 ? slug->type.time : distance * slug->type.invVelocity;
        return flight + tower.ReloadSeconds() - AimingTime < secondsLeft;
    });
}

void AutoplayLogic::AddFarHeroes(UnitModel& unit) {
    constexpr float DISTANCE_TOLERANCE = 32;
    // Heroes with ranged attacks aren't offered against such enemies either; only FindEnemyForHero
    // makes that exception.
    if (unit.Type().IsImmune(ImmunityType::MELEE)) return;
    if (fight_.Level().CollisionMap().BlockedOrOutside(unit.LevelPosition())) return;
    for (UnitModel* hero : fight_.UnitsController().Heroes()) {
        const float sqDistance = Geometrics::AsqDist(hero->LevelPosition(), unit.LevelPosition());
        // Only heroes beyond their teleport threshold are offered here. Nearer ones are left to
        // ControlHeroes, which runs on each tick.
        if (!CanBeSent(*hero) || sqDistance <= hero->Type().sqRelocateTeleportThreshold) continue;
        const UnitModel* opponent = hero->Opponent();
        // A hero stays in a fight that is about as urgent. If the unit has 300 left, an opponent
        // with 320 keeps him, since that is below 332, but one with 340 doesn't.
        const bool isNeeded = opponent && (opponent == &unit || opponent->Dist() < unit.Dist() + DISTANCE_TOLERANCE);
        if (isNeeded || hero->trackedUnit == &unit) continue;
        operations_.push_back({.action = VersusAIOperation::SendHero{*hero},
                               .delay = HERO_DELAY,
                               .targetUnit = &unit,
                               .ignoreManaRestrictions = true});
    }
}

// --- Heroes

// Finds the enemies whom heroes could fight where towers help them.
void AutoplayLogic::FindHeroTargets() {
    const LevelData& level = fight_.Level();
    const CollisionMapLevelData& map = level.CollisionMap();
    heroTargets_.clear();
    for (UnitModel* enemy : fight_.UnitsController().Enemies()) {
        if (enemy->Dead() || enemy->Safe() || map.BlockedOrOutside(enemy->LevelPosition())) continue;
        const std::size_t path = AutoplayLevelInfo::IndexOf(enemy->Path(), level);
        const float distance = enemy->Dist();
        // Enemies without a path have no distance that could be compared with the reach of towers,
        // so they stay in the list.
        if (enemy->Path() && !towerSlots_.IsInReachOfTowers(path, distance)) continue;
        heroTargets_.push_back({enemy, path, distance, map.GetRegion(enemy->LevelPosition())});
    }
}

// Reads heroTargets_, so FindHeroTargets must have run in the same tick; the list holds plain
// pointers to units.
std::pair<UnitModel*, bool> AutoplayLogic::FindEnemyForHero(const UnitModel& hero) {
    constexpr float SQR_NEARBY_PATH_THRESHOLD = 6400;
    const LevelData& level = fight_.Level();
    const std::uint16_t region = level.CollisionMap().GetRegion(hero.LevelPosition());
    isNearPath_.clear();
    for (const auto& path : level.Paths()) {
        // One entry is pushed for each path, short ones too, so that the indices match those of
        // the level. Near means closer than 80, the root of 6400.
        isNearPath_.push_back(path->TotalLength() >= AutoplayTowerSlots::MIN_PATH_LENGTH &&
                              path->PointTest(hero.LevelPosition()).sqDistanceFromPath < SQR_NEARBY_PATH_THRESHOLD);
    }
    const auto isLookedAfter = [&](const UnitModel* enemy) {
        return std::ranges::any_of(fight_.UnitsController().Heroes(), [&](const UnitModel* other) {
            return other != &hero && !other->Frozen() && (other->Opponent() == enemy || other->trackedUnit == enemy);
        });
    };

    // In the order in which heroes prefer them. Of several enemies, the one with the shortest way left counts.
    enum Kind { NEAR_FREE, AWAY_FREE, NEAR_LOOKED_AFTER, AWAY_LOOKED_AFTER, PATHLESS, COUNT };
    struct AutoplayTargetEnemy {
        UnitModel* unit = nullptr;
        float distance = std::numeric_limits<float>::max();
    };
    std::array<AutoplayTargetEnemy, COUNT> best;
    for (const HeroTarget& target : heroTargets_) {
        const UnitModel& enemy = *target.unit;
        if (enemy.Type().IsImmune(ImmunityType::MELEE) && !hero.Type().isRanged) continue;
        if (enemy.Invisible() && !hero.Type().targetInvisible) continue;
        // Heroes can jump over a barrier only if it is far to the enemy.
        const float sqDistance = Geometrics::AsqDist(enemy.LevelPosition(), hero.LevelPosition());
        // Within the threshold a hero has to walk, and he can't walk into another region.
        if (target.region != region && sqDistance < hero.Type().sqRelocateTeleportThreshold) continue;
        int kind = PATHLESS;
        if (enemy.Path()) {
            // The index can lie past the end for a path that isn't among the level's, which then
            // counts as away.
            const bool isNear = target.path < isNearPath_.size() && isNearPath_[target.path];
            // Relies on the order of the enum, where each AWAY value follows its NEAR value. A
            // free enemy on a far path gives 0 + 1 = AWAY_FREE.
            kind = (isLookedAfter(&enemy) ? NEAR_LOOKED_AFTER : NEAR_FREE) + (isNear ? 0 : 1);
        }
        // Without a path there is no way left to compare, so the squared distance to the hero
        // decides. The two measures don't mix, because pathless enemies have a kind of their own.
        const float distance = enemy.Path() ? target.distance : sqDistance;
        if (distance < best[kind].distance) best[kind] = {target.unit, distance};
    }
    for (int kind = 0; kind < COUNT; ++kind) {
        // The first kind that has an enemy wins, however short the way of a later kind is.
        // PATHLESS also returns true, so ControlHeroes sends only idle heroes against such
        // enemies.
        if (best[kind].unit) return {best[kind].unit, kind >= NEAR_LOOKED_AFTER};
    }
    return {nullptr, false};
}

void AutoplayLogic::ControlHeroes() {
    bool hasTargets = false;
    for (UnitModel* hero : fight_.UnitsController().Heroes()) {
        // Who fights or follows an enemy alone goes on.
        const auto isAlone = [hero](const UnitModel* enemy) {
            return enemy && (!enemy->Opponent() || enemy->Opponent() == hero);
        };
        // Nor is a hero called back whom the player has just sent somewhere.
        if (!CanBeSent(*hero) || hero->Busy() || isAlone(hero->Opponent()) || isAlone(hero->trackedUnit)) continue;
        // The targets are gathered once at most, and only when some hero is available for them.
        if (!std::exchange(hasTargets, true)) FindHeroTargets();
        const auto [enemy, isLookedAfter] = FindEnemyForHero(*hero);
        if (!enemy) continue;
        if (isLookedAfter) {
            // A second helper is a luxury: a hero who already fights or follows somebody isn't
            // moved for it.
            if (hero->Opponent() || hero->trackedUnit) continue;
        } else {
            if (hero->Opponent() == enemy) continue;
            // A hero gets here with an opponent only if that enemy is also held by somebody else,
            // so leaving doesn't set the enemy free.
            if (hero->Opponent()) hero->Disengage();
        }
        // Set within the loop, so that the heroes after this one see the enemy as looked after and
        // spread over the others.
        hero->trackedUnit = enemy;
        Vec2 point = enemy->LevelPosition();
        if (fight_.Level().CollisionMap().MakeValid(point)) hero->SetDefendPosition(point);
    }
}

}  // namespace Qarn
