/*
 * Builds the tweens that depend on the kind of figure, the callback that destroys an object, and
 * the endless throb. The fades ask an Animatable for its Spriter renderer first, then for its
 * Spine one, and pass most of the work to the FadeTo template.
 */
#include "shell/utils/TweenHelper.h"

#include "animation/Animatable.h"
#include "animation/scml/ScmlBehaviour.h"
#include "engine/animation/FigureRenderer.h"

namespace Qarn {

using Engine::SceneObject;
using Engine::Sequence;
using Engine::Tween;
using SpriteAnimIntegration::BaseScmlBehaviour;

std::optional<Tween> TweenHelper::FadeTo(Animatable& animatable, float alpha, float delay, float duration,
                                         float startingAlpha) {
    if (auto* figure = animatable.MaybeGetSpriter()) {
        // Ignores the figure's current alpha, so the fade starts from startingAlpha.
        const auto start = [startingAlpha](const auto&) { return startingAlpha; };
        return Tween::To(*figure, start, &BaseScmlBehaviour::SetAlpha, alpha, duration).SetDelay(delay);
    }
    if (auto* figure = animatable.MaybeGetSpine2D()) return FadeTo(*figure, alpha, delay, duration);
    return std::nullopt;
}

std::optional<Tween> TweenHelper::FadeOut(Animatable& animatable, float delay, float duration) {
    // Uses the template directly, because the overload for Animatable would start from
    // DEFAULT_STARTING_ALPHA, and a half-transparent figure would jump to full opacity.
    if (auto* figure = animatable.MaybeGetSpriter()) return FadeTo(*figure, 0, delay, duration);
    return FadeTo(animatable, 0, delay, duration);
}

Tween::Callback TweenHelper::DestroyCallback(SceneObject& object) {
    return {&object, [&object] { Destroy(object); }};
}

Sequence TweenHelper::ThrobInfinite(SceneObject& object, float fullPosition, float minScale, float maxScale,
                                    float duration, Engine::Ease ease) {
    object.SetLocalScale(Engine::Vec3(DEFAULT_THROB_MIN_SCALE));
    Sequence throb;
    throb.Append(ScaleTo(object, maxScale, duration).SetEase(ease));
    throb.Append(ScaleTo(object, minScale, duration).SetEase(ease));
    // With the default duration of 0.5 a loop takes 1 second, so a fullPosition of 0.5 begins at
    // maxScale.
    throb.SetLoops(Tween::Endless).GoTo(fullPosition);
    return throb;
}

}  // namespace Qarn
