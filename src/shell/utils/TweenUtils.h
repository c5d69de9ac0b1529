#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "shell/utils/ActionEase.h"

namespace Qarn {

// Tweens that move objects along cubic Bezier curves, from a point over two control points to another.
class TweenUtils {
    using SceneObject = Engine::SceneObject;
    using Tween = Engine::Tween;
    using Vec2 = Engine::Vec2;

public:
    // Calls the setter with each point. If it uses an object, call SetTarget with that object.
    static Tween DoLocalMoveBezierCubic2D(std::function<void(const Vec2&)> setter, const Vec2& from, const Vec2& p1,
                                          const Vec2& p2, const Vec2& to, float duration);
    static Tween DoLocalMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                          const Vec2& to, float duration);
    static Tween DoMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                     const Vec2& to, float duration);
    // Moves the object by the curve's offsets from its current position, so that other movements can be added.
    static Tween DoLocalDeltaMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                               const Vec2& to, float duration);

    // Returns the default ease of tweens if the action has none.
    static Engine::Ease GetEaseWithActionEase(ActionEase actionEase);
};

}  // namespace Qarn
