/*
 * Plays a figure in one of two ways, depending on which animations its definition names. Without a
 * middle animation the start one loops and fades in; with one, the start plays once and the middle
 * loops after it. Init has to come first, because the other methods read data_.
 */
#include "spells/effects/AliveEffect.h"

#include "engine/draw/RendererGroup.h"
#include "shell/utils/TweenHelper.h"
#include "spells/effects/EffectData.h"

namespace Qarn {

ENGINE_COMPONENT(AliveEffect);

void AliveEffect::Init(const EffectData& data, const Engine::Vec2& offset, std::int32_t sortingOrder) {
    data_ = &data;
    animatable_.Init2DEntity(Object(), data.scmlPath, data.entityName, false);
    animatable_.SetAnimationLocalPosition(offset.x, offset.y, 0);
    Object().Require<Engine::SortingGroup>().SetSortingOrder(sortingOrder);
}

void AliveEffect::StartAnimation() {
    // A fade-out from RunEndSequence may still be running and would work against the new alpha.
    fade_.Kill();
    if (data_->middle.name.empty()) {
        animatable_.PlayAnimation(data_->start.name, true);
        SetAlpha(0);
        fade_ = TweenHelper::FadeTo(animatable_, 1, 0, ALIVE_EFFECT_FADE_IN_TIME, 0).value_or(Engine::Tween());
    } else {
        // An earlier fade-out can have left the figure transparent.
        SetAlpha(1);
        animatable_.PlayAnimation(data_->start.name, false);
        animatable_.QueueAnimation(data_->middle.name, true);
    }
}

void AliveEffect::RunEndSequence() {
    fade_.Kill();
    if (data_->end.name.empty()) {
        fade_ = TweenHelper::FadeOut(animatable_).value_or(Engine::Tween());
    } else {
        animatable_.PlayAnimation(data_->end.name, false);
    }
}

}  // namespace Qarn
