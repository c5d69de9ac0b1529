/*
 * Makes a callback that destroys an object, and an endless tween that scales an object up and
 * down.
 */
#include "framework/presentation/TweenHelper.h"

namespace Qarn {

using Engine::SceneObject;
using Engine::Sequence;
using Engine::Tween;

Tween::Callback TweenHelper::Remove(SceneObject& object) {
    // The reference is tested when the callback runs, so an object that is already gone is left
    // alone.
    return [removed = Engine::Ref(&object)] {
        if (removed) Destroy(*removed);
    };
}

Sequence TweenHelper::ThrobInfinite(SceneObject& object, float fullPosition, float minScale, float maxScale,
                                    float duration, Engine::Ease ease) {
    object.SetLocalScale(Engine::Vec3(DEFAULT_THROB_MIN_SCALE));
    Sequence throb;
    throb.Append(ScaleTo(object, maxScale, duration).SetEase(ease));
    throb.Append(ScaleTo(object, minScale, duration).SetEase(ease));
    // One loop lasts twice the duration: first up, then down.
    throb.SetLoops(Tween::Endless).GoTo(fullPosition);
    return throb;
}

}  // namespace Qarn
