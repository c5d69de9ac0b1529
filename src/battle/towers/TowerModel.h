#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

#include "battle/units/RevealCirclesController.h"
#include "combat/towers/TowerType.h"
#include "engine/base/Ref.h"

namespace Qarn {

class Card;
class FightController;
class FlareData;
class SpriteNode;
class TowerView;
class UnitModel;

// A tower of a battle: it charges its battery, chooses targets and projectiles, fires, summons, and can be upgraded.
class TowerModel final : public Engine::WeakTarget {
    using Vec2 = Engine::Vec2;

public:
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
    void HandleUnitDead(UnitModel& unit);

    // Returns the unit at which the tower would fire now, or null.
    UnitModel* FindTarget();
    bool IsInRange(const Vec2& point) const;
    // Returns null if there is nothing to fire.
    const TowerSlugData* GetCurrentSlug() const;

    void Upgrade(std::size_t upgradeIndex, std::int32_t rank);
    std::int32_t GetUpgradeRank(std::size_t upgradeIndex) const;
    bool HasUpgradesLeft() const;
    void HandleManaUpdated(std::int32_t mana);

    bool CanBeDisabledByUnit(const UnitModel& unit) const;
    void Disable(std::string_view effectName, float duration);

    void Pause();
    void Unpause();

private:
    FightController& fight_;
    const TowerType* type_;
    Engine::Ref<TowerView> view_;
    const Card* sourceCard_;
    Vec2 levelPosition_{0, 0};
    Allegiance targetAllegiance_ = Allegiance::ENEMY;
    float minRange_ = 0, maxRange_ = 0, cardCooldown_ = 0, bonusManaOnKill_ = 0;
    float reloadSeconds_ = 0;
};

}  // namespace Qarn
