/*
 * Shows a unit's figure in the user interface and keeps its shield aligned with it. The base class
 * sets up the figure first, because the shield's place is computed from the figure's position.
 * Whatever moves the figure afterwards has to call UpdateShieldPos, as AddUnitTypeYOffset does.
 */
#include "battle/units/views/UnitUiView.h"

#include <algorithm>

#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(UnitUiView);

void UnitUiView::InitializeCharacter(const UnitType& type, bool isStill, UnitOffsetSetting offset, bool isWorldSpace) {
    BaseUnitView::InitializeCharacter(type, isStill, offset, isWorldSpace);
    // Cleared before the test, so that a view reused for a unit without a shield doesn't keep the
    // old one.
    shield_.Clear();
    if (!type.shieldScmlPath.empty() && !type.shieldSpriteAnimEntityName.empty()) InitShield(type, isStill);
}

void UnitUiView::InitShield(const UnitType& type, bool isStill) {
    shield_.InitUiEntity(*shieldRoot_, type.shieldScmlPath, type.shieldSpriteAnimEntityName);
    UpdateShieldPos(type);
    if (!type.shieldAnimationNames.empty()) shield_.PlayAnimation(type.shieldAnimationNames.back(), true);
    // Comes after PlayAnimation, which would otherwise set a still picture moving.
    if (isStill) shield_.StopAllAnimations();
}

void UnitUiView::UpdateShieldPos(const UnitType& type) {
    const Engine::SceneObject* figure = animatable_.GetChildTransform();
    if (!figure) return;
    const Engine::Vec2 position = Engine::Vec2(figure->LocalPosition()) + type.shieldOffset;
    shield_.SetAnimationLocalPosition(position.x, position.y, 0);
}

void UnitUiView::AddUnitTypeYOffset(const UnitType& type) {
    animatable_.SetAnimationLocalPosition(0, type.offset.y - type.center.y, 0);
    UpdateShieldPos(type);
}

void UnitUiView::ShrinkTallUnit(const UnitType& type, float tallestCenter) {
    // With the limit 30, a centre at 45 gives the factor 2/3, and one at 20 gives 1. The factor
    // multiplies the current scale, so a second call shrinks a tall unit again.
    Object().SetLocalScale(Object().LocalScale() * (tallestCenter / std::max(tallestCenter, type.center.y)));
}

void UnitUiView::Fields(Engine::FieldReader& f) {
    BaseUnitView::Fields(f);
    f("shieldRoot", shieldRoot_);
}

}  // namespace Qarn
