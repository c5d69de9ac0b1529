/*
 * Places a single footprint sprite and fades it in and out. Both fades share one tween handle, so
 * starting either one ends the other and the two can't pull at the alpha together.
 */
#include "battle/hud/field/Footmark.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(Footmark);

void Footmark::Init(const Engine::Vec2& position, float angle, bool isLeft) {
    Object().SetLocalPosition({position, 0});
    Object().SetLocalRotation(Engine::RotationFromDegrees(angle));
    Object().Require<Engine::SpriteRenderer>().SetFlipY(isLeft);
}

Engine::Tween Footmark::FadeInAnimation(const Engine::Color& color, float delay) {
    fade_.Kill();
    auto& sprite = Object().Require<Engine::SpriteRenderer>();
    // Alpha starts at 0, so the footprint stays unseen until its delay is over. The fade then
    // raises only the alpha, up to that of the given colour.
    sprite.SetColor({color.r, color.g, color.b, 0});
    return fade_ = TweenHelper::FadeTo(sprite, color.a, delay, FADE_IN_ANIMATION_DURATION);
}

Engine::Tween Footmark::FadeAnimation() {
    fade_.Kill();
    return fade_ = TweenHelper::FadeOut(Object().Require<Engine::SpriteRenderer>(), 0, FADE_OUT_ANIMATION_DURATION);
}

}  // namespace Qarn
