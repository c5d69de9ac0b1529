#pragma once

#include "battle/DamageSource.h"
#include "combat/Allegiance.h"
#include "combat/SlugType.h"
#include "combat/towers/SlugTargeting.h"
#include "engine/base/Ref.h"

namespace Qarn {

class FightController;
class SlugView;

// Who fires a projectile, at whom, and what this adds to the damage of its type. The type has to exist until the battle
// is reset.
struct SlugSetup {
    const SlugType* type = nullptr;
    Qarn::Allegiance targetAllegiance = Qarn::Allegiance::ENEMY;  // the side that it can hurt
    UnitModel* unit = nullptr;                                    // the target; null for a place
    DamageSource source = {};
    Damage auxDamage = {}, auxIntervalDamage = {};
    Resistance auxPierce = {};
    FactionMultipliers auxMultipliers = {};  // are added to those of the type
    bool useTargetIcon = false;              // the target is marked while the projectile flies
    SlugTargeting targeting = SlugTargeting::NORMAL;
    std::shared_ptr<const SlugType> ownType = {};  // if the type was made for this shot
};

// A projectile in flight, also called slug. SlugsController::AddSlugModel starts it.
class SlugModel final {
    using Vec2 = Engine::Vec2;

public:
    SlugModel(FightController& fight, const SlugSetup& setup);

    // Sets the flight from a point at a height above the ground to another. `fromPoint` is in the air.
    void LaunchFrom(const Vec2& fromPoint, float atHeight, const Vec2& toPoint, float toHeight) {
        LaunchFrom(fromPoint, atHeight, toPoint, toHeight, setup_.type->time);
    }
    // `time` counts for types without a velocity.
    void LaunchFrom(const Vec2& fromPoint, float atHeight, const Vec2& toPoint, float toHeight, float time);

    void UpdateTick(float dt);

    const SlugSetup& Setup() const { return setup_; }
    const SlugType& Type() const { return *setup_.type; }
    SlugView& View() const { return *view_; }
    float TotalFlightTime() const { return totalFlightTime_; }  // what is left of it
    float EndHeight() const { return endHeight_; }
    const Vec2& Source() const { return source_; }
    const Vec2& Destination() const { return destination_; }

private:
    void SetViewRotation(float clockwiseDegrees);

    SlugSetup setup_;
    Engine::Ref<SlugView> view_;
    float totalFlightTime_ = 0, invTotalFlightTime_ = 0;
    float a_ = 0;  // four times the height of the arc
    float startHeight_ = 0, endHeight_ = 0;
    Vec2 source_{0, 0}, destination_{0, 0};  // on the ground
};

}  // namespace Qarn
