/*
 * Builds the towers of a battle in their slots, passes ticks, mana changes and unit deaths on to
 * them, and sells their upgrades. An upgrade takes the mana first, then changes the tower and what
 * depends on it, and its card is kept for the quests. Disabling towers takes two steps: a unit
 * first asks whether there is a tower it can disable, and the action it then plays calls back here
 * to choose the targets.
 */
#include "battle/towers/TowersController.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "battle/BattlePrefabContainer.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/towers/TowerView.h"
#include "battle/units/UnitModel.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/TowerSlot.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

TowersController::TowersController(FightController& fight) : fight_(fight), evtSlot_(GlobalNotifier::Instance()) {
    evtSlot_.SubscribeOn(this, &TowersController::HandleManaUpdated);
}

TowerModel& TowersController::CreateTower(const TowerType& type, const TowerSlot& slot, const Card& source) {
    TowerView& view =
        Instantiate(fight_.BattlePrefabContainer().TowerPrefab(), &fight_.LevelLocationHolder().TowersParent());
    view.Object().SetLocalPosition(slot.Object().LocalPosition());
    view.Init(type, fight_.Level().Night().activated);
    view.TowerSortingGroup().SetSortingOrder(slot.TowerSortingOrder());
    // Adding at the end of a deque leaves references to its other elements valid, so callers can
    // keep this one until ResetBattle.
    return towers_.emplace_back(fight_, type, view, source);
}

void TowersController::UpdateTick(float dt) {
    if (fight_.CutSceneController().DisableTowers()) return;
    // Goes by index, because a tower added during an update would invalidate the iterators of the
    // deque.
    for (std::size_t i = 0; i < towers_.size(); ++i) towers_[i].UpdateTick(dt);
}

void TowersController::CalculateCardCooldownSpeedBonus() {
    cardCooldownSpeedBonus_ = 0;
    for (const TowerModel& tower : towers_) cardCooldownSpeedBonus_ += tower.CardCooldown();
}

void TowersController::HandleManaUpdated(const ManaUpdatedEvent& event) {
    for (TowerModel& tower : towers_) tower.HandleManaUpdated(event.NewValue());
}

void TowersController::HandleUnitDead(UnitModel& unit) {
    for (TowerModel& tower : towers_) tower.HandleUnitDead(unit);
}

void TowersController::PerformUpgrade(TowerModel& tower, std::size_t upgradeIndex) {
    const TowerUpgradeLevel* level = tower.GetNextUpgradeLevel(upgradeIndex);
    // Mana is asked for only when there is a next level, so an upgrade at its highest level costs
    // nothing.
    if (!level || !fight_.ManaController().TrySpendMana(level->cost)) return;
    tower.Upgrade(upgradeIndex, tower.GetUpgradeRank(upgradeIndex) + 1);
    if (tower.revealCircle) tower.revealCircle->radius = tower.MaxRange();
    CalculateCardCooldownSpeedBonus();
    upgradedTowerCards_.push_back(&tower.SourceCard());
    // Before the battle starts the card is only remembered, and ReportEarlyUpgrades reports it
    // later. Reporting it here too would count it twice.
    if (fight_.BattleStarted()) ReportUpgrade(tower.SourceCard());
    Audio().PlaySfx(SFX::CARD_USE);
    fight_.EffectPlayer().PlayEffect(tower, "upgrade_fx");
}

void TowersController::ReportUpgrade(const Card& source) const {
    fight_.Reported({.event = QuestEvent::TowerUpgrade, .card = &source});
}

void TowersController::ReportEarlyUpgrades() const {
    for (const Card* card : upgradedTowerCards_) ReportUpgrade(*card);
}

// --- Units that disable towers

void TowersController::DisableTowersBySpecialUnit(UnitModel& unit) {
    constexpr float TOWER_NOT_FOUND_TO_DISABLE_RELOAD_TIME = 1;
    const bool found =
        std::ranges::any_of(towers_, [&](const TowerModel& tower) { return tower.CanBeDisabledByUnit(unit); });
    if (found) unit.DisableTowers();
    // With no tower to disable, the unit asks again after a short wait instead of its full reload.
    unit.specialReload = found ? unit.Type().disableTowersReload : TOWER_NOT_FOUND_TO_DISABLE_RELOAD_TIME;
}

void TowersController::DisableTowersByUnit(UnitModel& unit) {
    std::vector<TowerModel*> targets;
    for (TowerModel& tower : towers_) {
        if (tower.CanBeDisabledByUnit(unit)) targets.push_back(&tower);
    }
    // The shortest reloads come first. With a cap of 2 and reloads of 3, 0.5 and 1, the towers
    // with 0.5 and 1 are kept.
    std::ranges::stable_sort(targets, {}, &TowerModel::ReloadSeconds);
    const auto cap = static_cast<std::size_t>(std::max(unit.Type().disableTowersCap, 0));
    if (targets.size() > cap) targets.resize(cap);
    for (TowerModel* tower : targets) {
        const float duration = unit.Type().disableTowersDuration;
        // A tower that reloads for at least this long anyway is left alone, but it has still used
        // up a place under the cap.
        if (tower->ReloadSeconds() >= duration) continue;
        tower->Disable(unit.Type().disableTowersEffectName, duration);
        unit.LaunchAtDisabledTower(*tower);
    }
}

void TowersController::ResetBattle() {
    upgradedTowerCards_.clear();
    towers_.clear();
    Brimwick::Extensions::DestroyChildrenImmediate(fight_.LevelLocationHolder().TowersParent());
}

}  // namespace Qarn
