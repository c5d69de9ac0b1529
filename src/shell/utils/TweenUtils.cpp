#include "shell/utils/TweenUtils.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::SceneObject;
using Engine::Tween;
using Engine::Vec2;
using Engine::Vec3;

namespace {

using EaseRow = std::pair<ActionEase, Engine::Ease>;
constexpr EaseRow EASES[] = {
    {ActionEase::IN, Engine::Ease::Linear},
    {ActionEase::OUT, Engine::Ease::Linear},
    {ActionEase::IN_OUT, Engine::Ease::Linear},
    {ActionEase::SINE_IN, Engine::Ease::InSine},
    {ActionEase::SINE_OUT, Engine::Ease::OutSine},
    {ActionEase::SINE_IN_OUT, Engine::Ease::InOutSine},
    {ActionEase::ELASTIC_IN, Engine::Ease::InElastic},
    {ActionEase::ELASTIC_OUT, Engine::Ease::OutElastic},
    {ActionEase::ELASTIC_IN_OUT, Engine::Ease::InOutElastic},
    {ActionEase::BOUNCE_IN, Engine::Ease::InBounce},
    {ActionEase::BOUNCE_OUT, Engine::Ease::OutBounce},
    {ActionEase::BOUNCE_IN_OUT, Engine::Ease::InOutBounce},
    {ActionEase::EXPONENTIAL_IN, Engine::Ease::InExpo},
    {ActionEase::EXPONENTIAL_OUT, Engine::Ease::OutExpo},
    {ActionEase::EXPONENTIAL_IN_OUT, Engine::Ease::InOutExpo},
    {ActionEase::BACK_IN, Engine::Ease::InBack},
    {ActionEase::BACK_OUT, Engine::Ease::OutBack},
    {ActionEase::BACK_IN_OUT, Engine::Ease::InOutBack},
};

}  // namespace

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
    const auto* row = std::ranges::find(EASES, actionEase, &EaseRow::first);
    return row != std::end(EASES) ? row->second : Engine::Ease::OutQuad;
}

}  // namespace Qarn
