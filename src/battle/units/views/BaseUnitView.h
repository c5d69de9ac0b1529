#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "animation/Animatable.h"
#include "battle/units/views/UnitOffsetSetting.h"
#include "engine/scene/Component.h"

namespace Qarn {

struct UnitType;

// Shows the figure of a unit, in a battle or in the UI. Each of the functions whose name begins with "Init" shows a
// figure instead of the last one.
class BaseUnitView : public Engine::Component {
public:
    // Raised with the animation's name each time that it ends, also if it loops.
    Engine::Event<const std::string&> AnimationFinished;

    Qarn::Animatable& Animatable() { return animatable_; }

    // Shows the first frame of the animation in which the unit is ready to fight.
    void InitStill(const UnitType& type, bool compact, bool isWorldSpace) {
        InitStillWithOffsetSetting(type, GetOffsetSettingWithCompact(compact), isWorldSpace);
    }
    void InitStillCentered(const UnitType& type, bool isWorldSpace) {
        InitStillWithOffsetSetting(type, UnitOffsetSetting::CENTERED, isWorldSpace);
    }
    void InitStillWithOffsetSetting(const UnitType& type, UnitOffsetSetting offset, bool isWorldSpace) {
        InitializeCharacter(type, true, offset, isWorldSpace);
    }
    // Plays that animation.
    void InitIdle(const UnitType& type, bool compact, bool isWorldSpace) {
        InitIdleWithOffsetSetting(type, GetOffsetSettingWithCompact(compact), isWorldSpace);
    }
    void InitIdleCentered(const UnitType& type, bool isWorldSpace) {
        InitIdleWithOffsetSetting(type, UnitOffsetSetting::CENTERED, isWorldSpace);
    }
    void InitIdleWithOffsetSetting(const UnitType& type, UnitOffsetSetting offset, bool isWorldSpace) {
        InitializeCharacter(type, false, offset, isWorldSpace);
    }

    void ApplyCharacterMapsInstantly(const std::vector<std::string>& names) {
        animatable_.ApplyCharacterMapsInstantly(names);
    }
    // Dresses the figure in a random one of each list of character maps that units of the type choose from.
    void ApplyXalternatives(const UnitType& type);

    void PlayCharacterAnimation(std::string_view name, bool looping) { animatable_.PlayAnimation(name, looping); }
    void PlayCharacterAnimation(std::string_view name, float speed, bool looping) {
        animatable_.PlayAnimation(name, speed, looping);
    }
    void SetCharacterFlipX(bool isFacingRight) { animatable_.SetFlipX(isFacingRight); }
    // Negative if the figure faces right.
    float GetCharacterScaleX() const { return animatable_.GetScaleX(); }
    void SetCharacterMaterial(const std::shared_ptr<Engine::Material>& material) { animatable_.SetMaterial(material); }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    virtual void InitializeCharacter(const UnitType& type, bool isStill, UnitOffsetSetting offset, bool isWorldSpace);

    static UnitOffsetSetting GetOffsetSettingWithCompact(bool isCompact) {
        return isCompact ? UnitOffsetSetting::COMPACT : UnitOffsetSetting::BASIC;
    }

    Engine::Ref<Engine::SceneObject> characterRoot_;  // parent of the figure
    Qarn::Animatable animatable_;
};

}  // namespace Qarn
