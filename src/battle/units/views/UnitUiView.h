#pragma once

#include "battle/units/views/BaseUnitView.h"

namespace Qarn {

// The picture of a unit in menus and popups, with its shield.
class UnitUiView final : public BaseUnitView {
public:
    using BaseUnitView::InitIdle;
    void InitIdle(const UnitType& type, bool isWorldSpace) { InitIdle(type, false, isWorldSpace); }
    void InitBestiary(const UnitType& type, bool compact) { InitIdle(type, compact, false); }
    // These dress the player's avatar, too.
    void InitAvatar(const UnitType& type, bool compact, bool isWorldSpace) {
        InitIdle(type, compact, isWorldSpace);
        ApplyXalternatives(type);
    }
    void InitAvatarCentered(const UnitType& type, bool isWorldSpace) {
        InitIdleCentered(type, isWorldSpace);
        ApplyXalternatives(type);
    }

    // Moves the figure down, so that the middle of its body is at the height of the origin.
    void AddUnitTypeYOffset(const UnitType& type);
    // Makes tall units, such as bosses, small enough for a picture that fits others: those whose middle is not higher.
    void ShrinkTallUnit(const UnitType& type, float tallestCenter = 30);

    void Fields(Engine::FieldReader& f) override;

private:
    void InitializeCharacter(const UnitType& type, bool isStill, UnitOffsetSetting offset, bool isWorldSpace) override;
    void InitShield(const UnitType& type, bool isStill);
    void UpdateShieldPos(const UnitType& type);

    Engine::Ref<Engine::SceneObject> shieldRoot_;
    Qarn::Animatable shield_;
};

}  // namespace Qarn
