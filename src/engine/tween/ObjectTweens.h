#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

// Tweens that move, rotate and scale scene objects. Each has its object as the target and is killed with it.
namespace Engine {

inline Tween MoveTo(SceneObject& object, const Vec3& position, float duration) {
    return Tween::To(object, &SceneObject::Position, &SceneObject::SetPosition, position, duration);
}
inline Tween MoveLocalTo(SceneObject& object, const Vec3& position, float duration) {
    return Tween::To(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, position, duration);
}
inline Tween MoveLocalXTo(SceneObject& object, float x, float duration) {
    return Tween::AxisTo<0>(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, x, duration);
}
inline Tween MoveLocalYTo(SceneObject& object, float y, float duration) {
    return Tween::AxisTo<1>(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, y, duration);
}

inline Tween ScaleTo(SceneObject& object, const Vec3& scale, float duration) {
    return Tween::To(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, duration);
}
inline Tween ScaleTo(SceneObject& object, float scale, float duration) {
    return ScaleTo(object, Vec3(scale), duration);
}

// Turns along the shorter arc, never more than 180 degrees.
inline Tween RotateTo(SceneObject& object, const Quat& rotation, float duration) {
    return Tween::To(object, &SceneObject::Rotation, &SceneObject::SetRotation, rotation, duration);
}
inline Tween RotateLocalTo(SceneObject& object, const Quat& rotation, float duration) {
    return Tween::To(object, &SceneObject::LocalRotation, &SceneObject::SetLocalRotation, rotation, duration);
}
inline Tween RotateLocalTo(SceneObject& object, float degrees, float duration) {
    return RotateLocalTo(object, RotationFromDegrees(degrees), duration);
}

// Moves relative to the current position. Other tweens may move the object at the same time.
inline Tween MoveLocalBy(SceneObject& object, const Vec3& offset, float duration) {
    const auto move = [](SceneObject& object, const Vec3& step) {
        object.SetLocalPosition(object.LocalPosition() + step);
    };
    return Tween::By(object, move, offset, duration);
}
// Rotates around the z axis, counter-clockwise. May be more than 360 degrees.
inline Tween RotateLocalBy(SceneObject& object, float degrees, float duration) {
    const auto turn = [](SceneObject& object, float step) {
        object.SetLocalRotation(RotationFromDegrees(step) * object.LocalRotation());
    };
    return Tween::By(object, turn, degrees, duration);
}

}  // namespace Engine
