#pragma once

#include <cstddef>
#include <deque>
#include <vector>

#include "battle/towers/TowerModel.h"
#include "combat/BattleEvents.h"
#include "framework/events/Slot.h"

namespace Qarn {

class TowerSlot;

// The towers of a battle. They exist until it is reset.
class TowersController final : public Engine::WeakTarget {
public:
    explicit TowersController(FightController& fight);

    TowerModel& CreateTower(const TowerType& type, const TowerSlot& slot, const Card& source);
    const std::deque<TowerModel>& Towers() const { return towers_; }
    std::deque<TowerModel>& Towers() { return towers_; }
    // How much faster cards cool down because of the towers.
    float CardCooldownSpeedBonus() const { return cardCooldownSpeedBonus_; }
    void CalculateCardCooldownSpeedBonus();
    // The cards of all upgrades that were bought in this battle, one for each.
    const std::vector<const Card*>& UpgradedTowerCards() const { return upgradedTowerCards_; }

    // Buys the next level of an upgrade. Does nothing if there is none, or too little mana.
    void PerformUpgrade(TowerModel& tower, std::size_t upgradeIndex);
    // The first wave comes: reports the upgrades until now, which count for quests from then on.
    void ReportEarlyUpgrades() const;

    // Lets the unit play its action if there are towers for it to disable.
    void DisableTowersBySpecialUnit(UnitModel& unit);
    // Disables the towers around the unit that would fire next.
    void DisableTowersByUnit(UnitModel& unit);
    // A unit has died: a tower may raise it.
    void HandleUnitDead(UnitModel& unit);

    void UpdateTick(float dt);
    void ResetBattle();

private:
    void HandleManaUpdated(const ManaUpdatedEvent& event);
    void ReportUpgrade(const Card& source) const;

    FightController& fight_;
    Brimwick::Events::Slot evtSlot_;
    std::deque<TowerModel> towers_;
    std::vector<const Card*> upgradedTowerCards_;
    float cardCooldownSpeedBonus_ = 0;
};

}  // namespace Qarn
