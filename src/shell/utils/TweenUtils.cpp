/*
 * Turns a cubic Bezier curve into a tween of a plain number that runs from 0 to 1. At each step
 * the curve is evaluated at that number, and the point goes to a setter or a small function that
 * places the object. The versions for objects share MoveAlong and differ only in how they apply
 * the point. The ease lookup at the end is independent of the curves.
 */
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
// GetEaseWithActionEase searches these rows by their first value. The plain IN, OUT and IN_OUT all
// become Linear, and an action ease without a row here falls back to OutQuad.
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

// Calls `move` with the object and each point of the curve.
template <class Move>
Tween MoveAlong(SceneObject& object, Move move, const Vec2& from, const Vec2& p1, const Vec2& p2, const Vec2& to,
                float duration) {
    const auto start = [](const SceneObject&) { return 0.0f; };
    // The points and `move` are captured by value, because the tween calls this after MoveAlong
    // has returned and references to the arguments could dangle. It is mutable so that a `move`
    // with state of its own, as the delta version has, can change it between steps.
    const auto step = [=](SceneObject& moved, float t) mutable {
        move(moved, Geometrics::BezierEval(from, p1, p2, to, t));
    };
    return Tween::To(object, start, step, 1, duration);
}

}  // namespace

Tween TweenUtils::DoLocalMoveBezierCubic2D(std::function<void(const Vec2&)> setter, const Vec2& from, const Vec2& p1,
                                           const Vec2& p2, const Vec2& to, float duration) {
    // Holds its own copies of the points and owns the setter, since it runs after this function
    // has returned.
    const auto step = [=, setter = std::move(setter)](float t) { setter(Geometrics::BezierEval(from, p1, p2, to, t)); };
    return Tween::To([] { return 0.0f; }, step, 1, duration);
}

Tween TweenUtils::DoLocalMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                           const Vec2& to, float duration) {
    const auto move = [](SceneObject& moved, const Vec2& point) {
        // The curve has only x and y. The depth is read anew at each step, so a change of z while
        // the tween runs is kept.
        moved.SetLocalPosition(Vec3(point, moved.LocalPosition().z));
    };
    return MoveAlong(object, move, from, p1, p2, to, duration);
}

Tween TweenUtils::DoMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                      const Vec2& to, float duration) {
    const auto move = [](SceneObject& moved, const Vec2& point) { moved.SetPosition(Vec3(point, moved.Position().z)); };
    return MoveAlong(object, move, from, p1, p2, to, duration);
}

Tween TweenUtils::DoLocalDeltaMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                                const Vec2& to, float duration) {
    // Remembers the last point of the curve and adds only the difference. With `from` at (0, 0)
    // and points (2, 1) and then (5, 3), the object moves by (2, 1) and then by (3, 2). In sum it
    // moves by the last point minus `from`, wherever it stood at the start.
    const auto move = [previous = from](SceneObject& moved, const Vec2& point) mutable {
        const Vec2 step = point - std::exchange(previous, point);
        moved.SetLocalPosition(moved.LocalPosition() + Vec3(step, 0));
    };
    return MoveAlong(object, move, from, p1, p2, to, duration);
}

Engine::Ease TweenUtils::GetEaseWithActionEase(ActionEase actionEase) {
    const auto* row = std::ranges::find(EASES, actionEase, &EaseRow::first);
    return row != std::end(EASES) ? row->second : Engine::Ease::OutQuad;
}

}  // namespace Qarn
