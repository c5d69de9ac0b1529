#pragma once

#include <cstdint>

#include "engine/clips/Animator.h"
#include "engine/draw/RendererGroup.h"
#include "ui/AnimationCallBackHelper.h"

namespace Qarn {

// Component of the shield above a point that the player has to defend. It slams into the ground when the first wave
// starts, and stays there.
class DefendIndicator final : public Engine::Component {
public:
    static constexpr const char* SLAM_ANIM_PARAMETER = "slam";

    // Takes the layer of the units.
    void Init(const Engine::Vec2& point, std::int32_t unitZ);
    void PlaySlamAnimation() const { shieldAnimator_->SetBool(SLAM_ANIM_PARAMETER, true); }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Animator> shieldAnimator_;
    Engine::Ref<Engine::SortingGroup> sortGroup_;
    Engine::Ref<AnimationCallBackHelper> animationCallBackHelper_;
    std::int32_t unitZ_ = 0;
};

}  // namespace Qarn
