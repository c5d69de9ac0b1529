#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "battle/units/RevealCirclesController.h"
#include "combat/BattleNumbers.h"
#include "combat/towers/TowerType.h"
#include "engine/base/Ref.h"

namespace Qarn {

class Card;
class FightController;
class SlugModel;
class TowerView;
class UnitModel;
class WendleTowerItemView;

// A tower of a battle: it charges its battery, chooses targets and projectiles, fires, summons, and can be upgraded.
class TowerModel final : public Engine::WeakTarget {
    using Vec2 = Engine::Vec2;

public:
    // Without a target the tower looks again after this time.
    static constexpr float BURST_SHOTS_RELOAD_SECONDS_NO_TARGET = 0.25f;

    TowerModel(FightController& fight, const TowerType& type, TowerView& view, const Card& source);

    const TowerType& Type() const { return *type_; }
    const Card& SourceCard() const { return *sourceCard_; }
    TowerView& View() const { return *view_; }
    const Vec2& LevelPosition() const { return levelPosition_; }

    std::unique_ptr<Qarn::RevealCircle> revealCircle;  // in which invisible enemies become visible

    // --- Values that upgrades change
    Allegiance TargetAllegiance() const { return targetAllegiance_; }
    float MinRange() const { return minRange_; }
    float MaxRange() const { return maxRange_; }
    float CardCooldown() const { return cardCooldown_; }
    float BonusManaOnKill() const { return bonusManaOnKill_; }
    float ReloadSeconds() const { return reloadSeconds_; }  // until the tower can fire again

    void UpdateTick(float dt);
    void TryRechargeBatteryOnUnitDeath(const UnitType& victim);
    // A unit has died: the tower may raise it.
    void HandleUnitDead(UnitModel& unit);

    // Returns the unit at which the tower would fire now, or null. Marks it, if the projectile marks its target.
    UnitModel* FindTarget();
    bool IsInRange(const Vec2& point) const;
    // Whether the tower could fire its next projectile at the unit.
    bool IsTarget(const UnitModel& unit) const;
    // Returns null if there is nothing to fire.
    const TowerSlugData* GetCurrentSlug() const;

    void Upgrade(std::size_t upgradeIndex, std::int32_t rank);
    std::int32_t GetUpgradeRank(std::size_t upgradeIndex) const;
    // Returns null if the upgrade has no more levels.
    const TowerUpgradeLevel* GetNextUpgradeLevel(std::size_t upgradeIndex) const;
    bool HasUpgradesLeft() const;
    // Returns an upgrade that would give the tower the values that it already has.
    TowerUpgradeLevel CurrentValues() const;
    void HandleManaUpdated(std::int32_t mana);

    bool CanBeDisabledByUnit(const UnitModel& unit) const;
    void Disable(std::string_view effectName, float duration);

private:
    // What upgrades change, and projectiles and units point to.
    struct Equipment {
        std::vector<TowerSlugData> slugs;
        std::optional<UnitType> summonUnitType;
    };

    // --- Upgrades
    void SetUpgrades();
    void ApplyUpgradeLevel(const TowerUpgradeLevel& level, Equipment& equipment);

    // --- Shots
    void ChargeBattery(float charge);
    void ProcessBurstShots();
    void ProcessBurstShotsNoTarget();
    std::size_t CalculateNextSlugIndex() const;
    void FireAt(UnitModel* unit);
    void FireItem(WendleTowerItemView& item, const Vec2& aimPoint, const TowerSlugData* nextSlug);
    // Plays the attack of all figures that don't launch projectiles.
    void FireOtherItems(const Vec2& aimPoint, const TowerSlugData* nextSlug);
    void FlipItem(WendleTowerItemView& item, const Vec2& aimPoint) const;
    void LaunchSlug();
    void LaunchSlugAt(UnitModel& unit);
    void LaunchSlugCommon(std::unique_ptr<SlugModel> slug);

    // --- Targets (TowerTargeting.cpp)
    UnitModel* SearchTarget(const TowerSlugData& slug);
    UnitModel* FindRandomTarget(const TowerSlugData& slug, const std::vector<UnitModel*>& units);
    bool CanTarget(const TowerSlugData& slug, const UnitModel& unit) const;
    bool HasLineOfSight(const UnitModel& unit) const;
    void UpdateTargetIcon(const TowerSlugData& slug, UnitModel* target);

    UnitModel* SummonAt(const Vec2& point);

    FightController& fight_;
    const TowerType* type_;
    Engine::Ref<TowerView> view_;
    const Card* sourceCard_;
    Vec2 levelPosition_;
    Allegiance targetAllegiance_ = Allegiance::ENEMY;

    std::array<std::int32_t, Constants::Tower::MAX_TOWER_UPGRADES> upgradeRanks_{};
    std::deque<Equipment> equipment_;  // the last one is in use
    float reloadSecondsMax_ = 0, minRange_ = 0, maxRange_ = 0, cardCooldown_ = 0, bonusManaOnKill_ = 0;
    float batteryCapacity_ = 0, batteryRechargeRate_ = 0, batteryRefCapacity_ = 0;

    float reloadSeconds_ = 0, batteryValue_;
    std::int32_t burstShots_;           // that are left in this burst
    std::vector<float> slugCooldowns_;  // the time of the battle at which each projectile is ready
    std::size_t currentSlugIndex_ = 0, nextSlugIndex_ = 0;
    std::size_t launcherIndex_ = 0;  // the launcher that fires next
    UnitModel* previousTarget_ = nullptr;
    std::int32_t previousTargetRepeats_ = 0;  // how many shots at it followed the first
    UnitModel* markedTarget_ = nullptr;       // the last unit that got the tower's icon
    std::vector<UnitModel*> randomTargetingCandidates_;
    std::vector<UnitModel*> summonedUnits_;  // that are alive
};

}  // namespace Qarn
