/*
 * Sets single coordinates of an object's position or scale through function objects, each built
 * from a getter, a setter and an axis from 0 to 2. The flips negate one scale factor with such a
 * setter, and LookFrom turns an object relative to a point or to another object.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/extensions/AxisSetter.h"

namespace Brimwick::Extensions {

template <int axis>
using LocalPositionSetter =
    AxisSetter<&Engine::SceneObject::LocalPosition, &Engine::SceneObject::SetLocalPosition, axis>;
// These are objects, so argument-dependent lookup doesn't find them: code outside the namespace
// must qualify or import the names.
inline constexpr LocalPositionSetter<0> SetLocalPositionX;
inline constexpr LocalPositionSetter<1> SetLocalPositionY;
inline constexpr LocalPositionSetter<2> SetLocalPositionZ;

template <int axis>
using LocalScaleSetter = AxisSetter<&Engine::SceneObject::LocalScale, &Engine::SceneObject::SetLocalScale, axis>;
inline constexpr LocalScaleSetter<0> SetLocalScaleX;
inline constexpr LocalScaleSetter<1> SetLocalScaleY;
inline constexpr LocalScaleSetter<2> SetLocalScaleZ;

template <int axis>
using PositionSetter = AxisSetter<&Engine::SceneObject::Position, &Engine::SceneObject::SetPosition, axis>;
inline constexpr PositionSetter<0> SetPositionX;
inline constexpr PositionSetter<1> SetPositionY;
inline constexpr PositionSetter<2> SetPositionZ;

// A scale of 2 becomes -2, and a second call restores it.
inline void FlipLocalScaleX(Engine::SceneObject& object) { SetLocalScaleX(object, -object.LocalScale().x); }
inline void FlipLocalScaleY(Engine::SceneObject& object) { SetLocalScaleY(object, -object.LocalScale().y); }
inline void FlipLocalScaleZ(Engine::SceneObject& object) { SetLocalScaleZ(object, -object.LocalScale().z); }

// Rotates the object so that its z axis points away from a position in the world.
void LookFrom(Engine::SceneObject& object, const Engine::Vec3& position, const Engine::Vec3& up = {0, 1, 0});
// Uses the target's position at the time of the call; the object doesn't follow later movement.
inline void LookFrom(Engine::SceneObject& object, const Engine::SceneObject& target,
                     const Engine::Vec3& up = {0, 1, 0}) {
    LookFrom(object, target.Position(), up);
}

}  // namespace Brimwick::Extensions
