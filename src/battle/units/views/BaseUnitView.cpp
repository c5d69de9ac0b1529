/*
 * Builds the figure of a unit from its type and passes the ends of its animations on to listeners.
 * InitializeCharacter replaces the last figure, then places it, starts its ready animation and
 * dresses it with character maps. The order matters, as later steps need the entity and later maps
 * override earlier ones.
 */
#include "battle/units/views/BaseUnitView.h"

#include "combat/units/UnitType.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

using Engine::Vec2;

namespace {

Vec2 FigurePosition(const UnitType& type, UnitOffsetSetting offset) {
    switch (offset) {
        case UnitOffsetSetting::BASIC:
            return type.offset;
        case UnitOffsetSetting::COMPACT:
            return type.compactOffset;
        case UnitOffsetSetting::CENTERED:
            // Negated so that the figure's centre falls on the root: a centre of (0, 30) moves the
            // figure by (0, -30).
            return -type.center;
    }
    return {0, 0};
}

}  // namespace

void BaseUnitView::OnCreate() {
    animatable_.AnimationFinished.Add(this, [this](const std::string& name) { AnimationFinished(name); });
}

void BaseUnitView::InitializeCharacter(const UnitType& type, bool isStill, UnitOffsetSetting offset,
                                       bool isWorldSpace) {
    animatable_.Clear();
    if (isWorldSpace) {
        animatable_.Init2DEntity(*characterRoot_, type.scmlPath, type.spriteAnimEntityName);
    } else {
        animatable_.InitUiEntity(*characterRoot_, type.scmlPath, type.spriteAnimEntityName);
    }
    // Comes before GetAction below, so that a generated action can serve as the ready one.
    if (const auto* figure = animatable_.Entity()) type.GenerateFallbackUnitActions(*figure);

    const Vec2 position = FigurePosition(type, offset);
    animatable_.SetAnimationLocalPosition(position.x, position.y, 0);
    if (const UnitAction* ready = type.GetAction(UnitActionType::READY, 0)) {
        PlayCharacterAnimation(ready->animationName, true);
    }
    // The animation is started even for a still figure, which then keeps the pose it has reached.
    if (isStill) animatable_.StopAllAnimations();

    // The maps of the type come last, because they count more where both replace the same sprite.
    const std::string& mapOfDirection = type.flop ? type.cmapFlipOn : type.cmapFlipOff;
    if (!mapOfDirection.empty()) animatable_.ApplyCharacterMap(mapOfDirection);
    if (type.flop) SetCharacterFlipX(true);
    ApplyCharacterMapsInstantly(type.basicMapping);
}

void BaseUnitView::ApplyXalternatives(const UnitType& type) {
    for (const std::vector<std::string>& maps : type.xalternatives) {
        // An empty list has nothing to pick from and is skipped.
        if (!maps.empty())
            animatable_.ApplyCharacterMap(maps[Engine::Chance::Range(0, static_cast<std::int32_t>(maps.size()))]);
    }
}

void BaseUnitView::Fields(Engine::FieldReader& f) { f("characterRoot", characterRoot_); }

}  // namespace Qarn
