/*
 * Flies a projectile's view along an arc. LaunchFrom has to come before UpdateTick, because it
 * fixes the duration, the arc and the end points. Each tick computes the position anew from the
 * share of time left, so errors do not add up.
 */
#include "battle/slugs/SlugModel.h"

#include <glm/geometric.hpp>

#include <algorithm>

#include "battle/hub/FightController.h"
#include "battle/slugs/SlugView.h"
#include "battle/slugs/SlugsController.h"
#include "battle/units/UnitModel.h"
#include "engine/scene/SceneObject.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/MathUtils.h"

namespace Qarn {

using Engine::Vec2;

SlugModel::SlugModel(FightController& fight, const SlugSetup& setup)
    : setup_(setup), view_(&fight.SlugsController().SpawnSlugView(*setup.type)) {}

void SlugModel::SetViewRotation(float clockwiseDegrees) {
    view_->Object().SetLocalRotation(Engine::RotationFromDegrees(-clockwiseDegrees));
}

void SlugModel::LaunchFrom(const Vec2& fromPoint, float atHeight, const Vec2& toPoint, float toHeight, float time) {
    const SlugType& type = Type();
    startHeight_ = atHeight;
    endHeight_ = type.isTargetGround ? 0 : toHeight;
    source_ = fromPoint - Vec2(0, atHeight);
    destination_ = toPoint;

    totalFlightTime_ = time;
    float arcHeight = type.height;
    if (type.invVelocity > 0) {
        // At 0.01 seconds per unit, a distance of 300 takes 3 seconds; `type.time` is the minimum.
        // The arc grows with that time.
        totalFlightTime_ = std::max(Geometrics::ADist(source_, destination_) * type.invVelocity, type.time);
        arcHeight *= totalFlightTime_;
    }
    if (type.distance > 0) arcHeight *= glm::distance(source_, destination_) / type.distance;
    // With no flight time the inverse is 0, so the first tick puts the projectile at its
    // destination.
    invTotalFlightTime_ = totalFlightTime_ > 0 ? 1 / totalFlightTime_ : 0;
    a_ = totalFlightTime_ > 0 ? 4 * arcHeight : 0;

    float rotation = type.rotationOffset;
    if (type.isAimed) {
        const Vec2 target = toPoint + Vec2(0, endHeight_);
        rotation -= MathUtils::GetAngleBetween(target, fromPoint);
        if (target.x < fromPoint.x) view_->SetVerticalFlip();
    }
    SetViewRotation(rotation);
    view_->Object().SetLocalPosition({fromPoint, 0});
    constexpr int LaunchSound = 0;
    type.soundVector.Play(LaunchSound);
}

void SlugModel::UpdateTick(float dt) {
    const SlugType& type = Type();
    // The end follows a moving target, while the source stays fixed.
    if (type.isRelative && setup_.unit) destination_ = setup_.unit->LevelPosition();
    totalFlightTime_ -= dt;

    const float left = std::max(totalFlightTime_, 0.0f) * invTotalFlightTime_;  // from 1 at the launch to 0
    const float flown = 1 - left;
    // The product of `left` and `flown` peaks at 0.25, hence the factor 4 in `a_`. From height 10
    // to 0 with an arc of 20, halfway gives 0.5 * (10 + 80 * 0.5) = 25.
    const float height = flown * endHeight_ + left * (startHeight_ + a_ * flown);
    Engine::SceneObject& object = view_->Object();
    // Copied before the move, as the direction of flight is taken from both points.
    const Vec2 from = object.LocalPosition();
    const Vec2 to = source_ * left + destination_ * flown + Vec2(0, height);
    object.SetLocalPosition({to, 0});

    if (type.isRotates) {
        SetViewRotation(type.rotationOffset - MathUtils::GetAngleBetween(to, from));
    } else if (type.isRevolves) {
        const float turn = type.revolutionsPerSecond * dt * (to.x < from.x ? 1.0f : -1.0f);
        object.SetLocalRotation(Engine::RotationFromDegrees(-turn) * object.LocalRotation());
    }
}

}  // namespace Qarn
