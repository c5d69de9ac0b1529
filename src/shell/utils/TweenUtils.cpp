#include "shell/utils/TweenUtils.h"

#include <utility>

#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::SceneObject;
using Engine::Tween;
using Engine::Vec2;
using Engine::Vec3;

Tween TweenUtils::DoLocalMoveBezierCubic2D(std::function<void(const Vec2&)> setter, const Vec2& from, const Vec2& p1,
                                           const Vec2& p2, const Vec2& to, float duration) {
    const auto start = [] { return 0.0f; };
    return Tween::To(
        start,
        [setter = std::move(setter), from, p1, p2, to](float t) {
            setter(Geometrics::BezierEval(from, p1, p2, to, t));
        },
        1, duration);
}

Tween TweenUtils::DoLocalMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                           const Vec2& to, float duration) {
    const auto move = [&object](const Vec2& point) { object.SetLocalPosition(Vec3(point, object.LocalPosition().z)); };
    return DoLocalMoveBezierCubic2D(move, from, p1, p2, to, duration).SetTarget(object);
}

Tween TweenUtils::DoMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                      const Vec2& to, float duration) {
    const auto move = [&object](const Vec2& point) { object.SetPosition(Vec3(point, object.Position().z)); };
    return DoLocalMoveBezierCubic2D(move, from, p1, p2, to, duration).SetTarget(object);
}

Tween TweenUtils::DoLocalDeltaMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                                const Vec2& to, float duration) {
    const auto move = [&object, previous = from](const Vec2& point) mutable {
        const Vec2 step = point - std::exchange(previous, point);
        object.SetLocalPosition(object.LocalPosition() + Vec3(step, 0));
    };
    return DoLocalMoveBezierCubic2D(move, from, p1, p2, to, duration).SetTarget(object);
}

Engine::Ease TweenUtils::GetEaseWithActionEase(ActionEase actionEase) {
    using enum ActionEase;
    using Engine::Ease;
    switch (actionEase) {
        case IN:
        case OUT:
        case IN_OUT:
            return Ease::Linear;
        case SINE_IN:
            return Ease::InSine;
        case SINE_OUT:
            return Ease::OutSine;
        case SINE_IN_OUT:
            return Ease::InOutSine;
        case ELASTIC_IN:
            return Ease::InElastic;
        case ELASTIC_OUT:
            return Ease::OutElastic;
        case ELASTIC_IN_OUT:
            return Ease::InOutElastic;
        case BOUNCE_IN:
            return Ease::InBounce;
        case BOUNCE_OUT:
            return Ease::OutBounce;
        case BOUNCE_IN_OUT:
            return Ease::InOutBounce;
        case EXPONENTIAL_IN:
            return Ease::InExpo;
        case EXPONENTIAL_OUT:
            return Ease::OutExpo;
        case EXPONENTIAL_IN_OUT:
            return Ease::InOutExpo;
        case BACK_IN:
            return Ease::InBack;
        case BACK_OUT:
            return Ease::OutBack;
        case BACK_IN_OUT:
            return Ease::InOutBack;
        case NONE:
            break;
    }
    return Ease::OutQuad;
}

}  // namespace Qarn
