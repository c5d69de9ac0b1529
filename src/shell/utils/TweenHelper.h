#pragma once

#include <optional>

#include "engine/base/Color.h"
#include "engine/tween/ObjectTweens.h"

namespace Qarn {

class Animatable;

// Tweens that fade and scale objects in the same way throughout the game. The target of a fade is a renderer, a UI
// graphic or a canvas group; scaling affects its object.
class TweenHelper {
    using Ease = Engine::Ease;
    using SceneObject = Engine::SceneObject;
    using Sequence = Engine::Sequence;
    using Tween = Engine::Tween;

public:
    static constexpr float DEFAULT_DELAY = 0;
    static constexpr float SCALE_IN_FACTOR = 1;
    static constexpr float SCALE_OUT_FACTOR = 1.2f;
    static constexpr float DEFAULT_SCALE_OUT_DEFAULT_DURATION = 0.15f;
    static constexpr float DEFAULT_FADE_OUT_DEFAULT_DURATION = 0.2f;
    static constexpr float DEFAULT_FADE_TO_DEFAULT_DURATION = 0.15f;
    static constexpr float DEFAULT_STARTING_ALPHA = 1;
    static constexpr float DEFAULT_THROB_MIN_SCALE = 0.95f;
    static constexpr float DEFAULT_THROB_MAX_SCALE = 1.05f;
    static constexpr float DEFAULT_THROB_DURATION = 0.5f;
    static constexpr Ease DEFAULT_THROB_EASE = Ease::InOutSine;

    static Tween Scale(SceneObject& object, float endValue, float delay, float duration) {
        return ScaleTo(object, endValue, duration).SetDelay(delay);
    }
    static Tween ScaleOut(SceneObject& object) {
        return Scale(object, SCALE_OUT_FACTOR, DEFAULT_DELAY, DEFAULT_SCALE_OUT_DEFAULT_DURATION);
    }

    static Tween FadeTo(auto& target, float alpha, float delay = DEFAULT_DELAY,
                        float duration = DEFAULT_FADE_TO_DEFAULT_DURATION) {
        const auto get = [](const auto& target) { return Engine::GetAlpha(target); };
        const auto set = [](auto& target, float alpha) { Engine::SetAlpha(target, alpha); };
        return Tween::To(target, get, set, alpha, duration).SetDelay(delay);
    }
    static Tween FadeIn(auto& target, float delay = DEFAULT_DELAY, float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION) {
        return FadeTo(target, 1, delay, duration);
    }
    static Tween FadeOut(auto& target, float delay = DEFAULT_DELAY,
                         float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION) {
        return FadeTo(target, 0, delay, duration);
    }

    // These return no tween if the figure has no renderer in the world. FadeTo begins with `startingAlpha` if the
    // figure's parts are scene objects. A skeleton fades from the alpha that it has.
    static std::optional<Tween> FadeTo(Animatable& animatable, float alpha, float delay = DEFAULT_DELAY,
                                       float duration = DEFAULT_FADE_TO_DEFAULT_DURATION,
                                       float startingAlpha = DEFAULT_STARTING_ALPHA);
    static std::optional<Tween> FadeOut(Animatable& animatable, float delay = DEFAULT_DELAY,
                                        float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION);

    static Sequence ScaleFadeInTo(auto& target, float scale, float delay = DEFAULT_DELAY,
                                  float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION) {
        return Together(FadeIn(target, delay, duration), Scale(target.Object(), scale, delay, duration));
    }
    static Sequence ScaleFadeIn(auto& target, float delay = DEFAULT_DELAY,
                                float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION) {
        return ScaleFadeInTo(target, SCALE_IN_FACTOR, delay, duration);
    }
    static Sequence ScaleFadeOut(auto& target, float delay = DEFAULT_DELAY,
                                 float duration = DEFAULT_SCALE_OUT_DEFAULT_DURATION,
                                 float scaleOutFactor = SCALE_OUT_FACTOR) {
        return Together(FadeOut(target, delay, duration), Scale(target.Object(), scaleOutFactor, delay, duration));
    }
    // Scales relative to an object's normal scale, if that isn't 1.
    static Sequence ScaleFadeOutTo(auto& target, float scaleFactor, float delay = DEFAULT_DELAY,
                                   float duration = DEFAULT_SCALE_OUT_DEFAULT_DURATION) {
        return ScaleFadeOut(target, delay, duration, scaleFactor * SCALE_OUT_FACTOR);
    }

    // Fades to an opacity first, and then out.
    static Sequence FadeToFadeOut(auto& target, float fadeToAlpha, float fadeToDuration, float fadeOutDuration,
                                  float delay = DEFAULT_DELAY) {
        Sequence sequence;
        sequence.AppendPause(delay);
        sequence.Append(FadeTo(target, fadeToAlpha, 0, fadeToDuration));
        sequence.Append(FadeOut(target, 0, fadeOutDuration));
        return sequence;
    }

    // These destroy the object when they are complete, but not when they are killed.
    static Sequence FadeOutRemove(auto& target, float delay = DEFAULT_DELAY,
                                  float duration = DEFAULT_FADE_OUT_DEFAULT_DURATION) {
        return Sequence().Append(FadeOut(target, delay, duration)).AppendCallback(DestroyCallback(target.Object()));
    }
    static Sequence ScaleFadeOutRemove(auto& target, float delay = DEFAULT_DELAY,
                                       float duration = DEFAULT_SCALE_OUT_DEFAULT_DURATION) {
        return ScaleFadeOut(target, delay, duration).AppendCallback(DestroyCallback(target.Object()));
    }
    static Sequence FadeToFadeOutRemove(auto& target, float fadeToAlpha, float fadeToDuration, float fadeOutDuration,
                                        float delay = DEFAULT_DELAY) {
        return FadeToFadeOut(target, fadeToAlpha, fadeToDuration, fadeOutDuration, delay)
            .AppendCallback(DestroyCallback(target.Object()));
    }
    static Tween::Callback DestroyCallback(SceneObject& object);

    // Grows and shrinks an object endlessly. It begins at the time `fullPosition` of the animation, so that several
    // objects don't move in step.
    static Sequence ThrobInfinite(SceneObject& object, float fullPosition, float minScale = DEFAULT_THROB_MIN_SCALE,
                                  float maxScale = DEFAULT_THROB_MAX_SCALE, float duration = DEFAULT_THROB_DURATION,
                                  Ease ease = DEFAULT_THROB_EASE);

private:
    static Sequence Together(const Tween& fade, const Tween& scale) {
        return Sequence().Insert(0, fade).Insert(0, scale);
    }
};

}  // namespace Qarn
