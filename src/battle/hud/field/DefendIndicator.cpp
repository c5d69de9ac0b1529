/*
 * Places a shield, and moves it to another drawing order when its animation reports that it has
 * hit the ground.
 */
#include "battle/hud/field/DefendIndicator.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

ENGINE_COMPONENT(DefendIndicator);

void DefendIndicator::OnCreate() {
    // From now on, units walk in front of the shield.
    animationCallBackHelper_->DefShieldSlammedOnGroundAction.Add(
        this, [this] { sortGroup_->SetSortingOrder(Geometrics::CalcZ(unitZ_ - 1, 0)); });
}

void DefendIndicator::Init(const Engine::Vec2& point, std::int32_t unitZ) {
    // Read when the shield hits the ground, so it has to be set before the slam. With units on
    // layer 5, the shield is then sorted as on layer 4.
    unitZ_ = unitZ;
    Object().SetLocalPosition({point, 0});
}

void DefendIndicator::Fields(Engine::FieldReader& f) {
    f("shieldAnimator", shieldAnimator_)("sortGroup", sortGroup_)("animationCallBackHelper", animationCallBackHelper_);
}

}  // namespace Qarn
