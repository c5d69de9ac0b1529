/*
 * Runs the decisions of auto-play. UpdateTick moves heroes on each tick and calls waves, while
 * Decide runs on a timer: it looks at the fight, collects weighted operations, draws one at random
 * and carries it out. Suggest goes the same way but stops before acting. The lists of a decision
 * are rebuilt each time and hold plain pointers, so they are valid only for the moment.
 */
#include "battle/autoplay/AutoplayLogic.h"

#include <algorithm>

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"

namespace Qarn {

void AutoplayLogic::Init(std::int32_t seed) {
    random_ = Engine::Random(seed);
    levelInfo_ = AutoplayLevelInfo(fight_.Level());
}

// Drops all pointers to units and cards of the old battle. The random numbers and level info stay
// until Init.
void AutoplayLogic::ResetBattle() {
    updateTimer_ = 0;
    lastResortDelays_.clear();
    towerSlots_.ResetBattle();
    usableCards_.clear();
    mostAdvancedEnemy_ = nullptr;
    lastResortEnemies_.clear();
    operations_.clear();
}

void AutoplayLogic::UpdateTick(float dt) {
    std::erase_if(lastResortDelays_, [dt](auto& delay) { return (delay.second -= dt) <= 0; });
    towerSlots_.AddNewTowers();
    ControlHeroes();
    WaveController& waves = fight_.WaveController();
    if (!fight_.BattleStarted()) {
        waves.CallWave();
        // Keeps the timer full until the battle starts, so that the first decision comes 0.25
        // seconds later.
        updateTimer_ = UPDATE_INTERVAL;
        return;
    }
    // The next wave is called early only if each living enemy already has an opponent, or there is
    // none.
    if (waves.CanCallWave() && !HasFreeEnemy()) waves.CallWave();
    updateTimer_ -= dt;
    if (updateTimer_ <= 0) updateTimer_ = Decide();
}

bool AutoplayLogic::HasFreeEnemy() const {
    return std::ranges::any_of(fight_.UnitsController().Enemies(),
                               [](const UnitModel* enemy) { return !enemy->Dead() && !enemy->Opponent(); });
}

// Draws a random number like a real decision, so calling it changes later choices. The result
// points into operations_.
const VersusAIOperation* AutoplayLogic::Suggest() {
    towerSlots_.AddNewTowers();
    LookAtFight();
    return PickOperation();
}

float AutoplayLogic::Decide() {
    LookAtFight();
    const VersusAIOperation* operation = PickOperation();
    if (!operation) return UPDATE_INTERVAL;
    Run(*operation);
    if (operation->targetUnit && operation->delay > 0) {
        lastResortDelays_.emplace_back(operation->targetUnit, operation->delay);
    }
    // An operation with a delay of 1.5 also holds back all other decisions for that time.
    return std::max(UPDATE_INTERVAL, operation->delay);
}

// Finds out what could be done.
void AutoplayLogic::LookAtFight() {
    finalEnemies_ = fight_.WaveController().IsLastWave() && fight_.WaveController().CurrentWaveStarted();
    usableCards_.clear();
    for (const BattleCard& card : fight_.BattleCardsController().BattleCards()) {
        if (card.IsCastable(fight_.ManaController().CurrentMana())) usableCards_.push_back(&card);
    }
    // Must come before the operations are generated, since the emergencies are read from
    // lastResortEnemies_.
    ProcessEnemyPaths();
    operations_.clear();
    GenerateOperations();
}

void AutoplayLogic::ProcessEnemyPaths() {
    mostAdvancedEnemy_ = nullptr;
    lastResortEnemies_.clear();
    farthestEnemies_.assign(fight_.Level().Paths().size(), -1);
    float shortest = std::numeric_limits<float>::max();
    for (UnitModel* enemy : fight_.UnitsController().Enemies()) {
        if (enemy->Dead() || enemy->Safe() || !enemy->Path()) continue;
        const float distance = enemy->Dist();
        if (distance < shortest) {
            shortest = distance;
            mostAdvancedEnemy_ = enemy;
        }
        const std::size_t path = AutoplayLevelInfo::IndexOf(enemy->Path(), fight_.Level());
        if (path < farthestEnemies_.size()) farthestEnemies_[path] = std::max(farthestEnemies_[path], distance);

        if (distance >= LAST_RESORT_DISTANCE || enemy->Opponent()) continue;
        // Paths that end at the same node share one target. Free enemies with 300 and 200 left
        // there become one entry with the unit at 200 and a count of 2.
        const std::int32_t pathEnd = enemy->Path()->GetEndPathNodeIndex();
        const auto known = std::ranges::find(lastResortEnemies_, pathEnd, &AutoplayLastResortTarget::pathEnd);
        if (known == lastResortEnemies_.end()) {
            lastResortEnemies_.push_back({pathEnd, enemy, distance});
            continue;
        }
        ++known->count;
        if (distance < known->distance) {
            known->distance = distance;
            known->unit = enemy;
        }
    }
}

// --- Choice

const VersusAIOperation* AutoplayLogic::PickOperation() {
    if (operations_.empty()) return nullptr;
    // While saving, only operations that ignore the reserve are candidates. In the last wave
    // nothing is saved.
    const bool isSaving = !finalEnemies_ && fight_.ManaController().CurrentMana() < CalculateManaReserve();
    const auto isCandidate = [&](const auto& operation) { return !isSaving || operation.ignoreManaRestrictions; };
    // What is twice as good is chosen 16 times as often.
    const auto chance = [](const auto& operation) {
        const float square = operation.weight * operation.weight;
        return square * square;
    };
    float sum = 0;
    for (const VersusAIOperation& operation : operations_) {
        if (isCandidate(operation)) sum += chance(operation);
    }
    // Weights 1 and 2 have chances 1 and 16. If Float gives 0.5, rest starts at 8.5, the first
    // leaves 7.5 and the second takes it below zero.
    float rest = random_.Float() * sum;
    const VersusAIOperation* chosen = nullptr;
    for (const VersusAIOperation& operation : operations_) {
        if (!isCandidate(operation)) continue;
        // Set before the subtraction, so that rounding can't leave the choice empty when there are
        // candidates.
        chosen = &operation;
        if ((rest -= chance(operation)) <= 0) break;
    }
    return chosen;
}

// Auto-play saves until it can pay for the most expensive card, or for nearly the most expensive upgrade.
std::int32_t AutoplayLogic::CalculateManaReserve() {
    std::int32_t reserve = 0;
    const bool hasSlots = !fight_.TowerSlotsController().TowerSlots().empty();
    for (const BattleCard& card : fight_.BattleCardsController().BattleCards()) {
        // Tower cards don't count without a slot, or auto-play would save for something it can't
        // build.
        const bool canBeUsed = card.RemainingCasts() != 0 && (hasSlots || !card.GetCard().GetTowerType());
        if (canBeUsed) reserve = std::max(reserve, card.GetCard().TypeObject().CastingCost());
    }
    upgradeTiers_.clear();
    for (const TowerModel& tower : fight_.TowersController().Towers()) {
        if (!AutoplayTowerSlots::IsPlayersTower(tower)) continue;
        for (std::size_t i = 0; i < tower.Type().upgrades.size(); ++i) {
            if (const TowerUpgradeLevel* next = tower.GetNextUpgradeLevel(i)) upgradeTiers_.push_back(next->cost);
        }
    }
    // Sorting must come first, because unique removes only neighbours that are equal.
    std::ranges::sort(upgradeTiers_);
    const auto duplicates = std::ranges::unique(upgradeTiers_);
    upgradeTiers_.erase(duplicates.begin(), duplicates.end());
    const std::size_t count = upgradeTiers_.size();
    // With 8 different costs the index is 42 / 7 = 6, the second highest; with 2 it is 0, the
    // lower one. Fewer than 2 are left out, which also keeps the unsigned subtraction from
    // wrapping at 0.
    return count < 2 ? reserve : std::max(reserve, upgradeTiers_[(6 * count - 6) / 7]);
}

void AutoplayLogic::Run(const VersusAIOperation& operation) {
    using Operation = VersusAIOperation;
    if (const auto* build = std::get_if<Operation::BuildTower>(&operation.action)) {
        fight_.PlaceTower(build->card, build->slot);
    } else if (const auto* deploy = std::get_if<Operation::DeployUnit>(&operation.action)) {
        fight_.UseActiveHeroCard(deploy->card, deploy->point);
    } else if (const auto* cast = std::get_if<Operation::CastSpell>(&operation.action)) {
        fight_.UseActiveSpellCard(cast->card, cast->point);
    } else if (const auto* upgrade = std::get_if<Operation::UpgradeTower>(&operation.action)) {
        fight_.TowersController().PerformUpgrade(upgrade->tower, upgrade->upgradeIndex);
    } else if (const auto* send = std::get_if<Operation::SendHero>(&operation.action)) {
        // AddFarHeroes also offers heroes in less urgent fights, so they have to let go first.
        // ControlHeroes then leaves the hero to the tracked enemy as long as nobody else fights
        // that one.
        if (send->hero.Opponent()) send->hero.Disengage();
        send->hero.trackedUnit = operation.targetUnit;
    }
}

}  // namespace Qarn
