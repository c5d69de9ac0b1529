#pragma once

#include <functional>

#include "battle/actions/ActionEase.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Moves along cubic curves, from a point by way of two control points to another.
class TweenUtils {
    using SceneObject = Engine::SceneObject;
    using Tween = Engine::Tween;
    using Vec2 = Engine::Vec2;

public:
    // Hands each point to the setter. If that uses an object, SetTarget has to name it.
    static Tween DoLocalMoveBezierCubic2D(std::function<void(const Vec2&)> setter, const Vec2& from, const Vec2& p1,
                                          const Vec2& p2, const Vec2& to, float duration);
    static Tween DoLocalMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                          const Vec2& to, float duration);
    static Tween DoMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                     const Vec2& to, float duration);
    // From wherever the object is, together with whatever else moves it.
    static Tween DoLocalDeltaMoveBezierCubic2D(SceneObject& object, const Vec2& from, const Vec2& p1, const Vec2& p2,
                                               const Vec2& to, float duration);

    // That of every tween, if the action names none.
    static Engine::Ease GetEaseWithActionEase(ActionEase actionEase);
};

}  // namespace Qarn
