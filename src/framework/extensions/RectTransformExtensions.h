#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/AxisSetter.h"

namespace Brimwick::Extensions {

inline void SetOffsetMax(Engine::RectTransform& rect, const Engine::Vec2& offset) {
    rect.SetOffsets(rect.OffsetMin(), offset);
}

template <int axis>
using AnchoredPositionSetter =
    AxisSetter<&Engine::RectTransform::AnchoredPosition, &Engine::RectTransform::SetAnchoredPosition, axis>;
inline constexpr AnchoredPositionSetter<0> SetAnchoredPositionX;
inline constexpr AnchoredPositionSetter<1> SetAnchoredPositionY;

template <int axis>
using OffsetMaxSetter = AxisSetter<&Engine::RectTransform::OffsetMax, &SetOffsetMax, axis>;
inline constexpr OffsetMaxSetter<0> SetOffsetMaxX;
inline constexpr OffsetMaxSetter<1> SetOffsetMaxY;

template <int axis>
using SizeDeltaSetter = AxisSetter<&Engine::RectTransform::SizeDelta, &Engine::RectTransform::SetSizeDelta, axis>;
inline constexpr SizeDeltaSetter<0> SetSizeDeltaX;
inline constexpr SizeDeltaSetter<1> SetSizeDeltaY;

// clang-format off
ENGINE_ENUM(AnchorPreset, std::int32_t,
    TopLeft,    TopCenter,    TopRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    BottomLeft, BottomCenter, BottomRight,
    HorStretchTop,   HorStretchMiddle,  HorStretchBottom,
    VertStretchLeft, VertStretchCenter, VertStretchRight,
    StretchAll
)
ENGINE_ENUM(PivotPreset, std::int32_t,
    TopLeft,    TopCenter,    TopRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    BottomLeft, BottomCenter, BottomRight
)
// clang-format on

// Anchors the rectangle to a point, a side or all of its parent, at an offset from there.
void SetAnchor(Engine::RectTransform& rect, AnchorPreset preset, int offsetX = 0, int offsetY = 0);
void SetPivot(Engine::RectTransform& rect, PivotPreset preset);

ENGINE_ENUM(RectEdge, std::int32_t, Left, Right, Top, Bottom)

// Returns the position `edgeOffset` beyond an edge of the bounds of the object and all active objects below it,
// relative to the centre of these bounds.
Engine::Vec2 GetEdgeOffsetPosition(const Engine::RectTransform& rect, RectEdge edge, float edgeOffset);
// Returns the rotation in degrees that turns an arrow that points down toward an edge.
Engine::Vec3 GetEdgeRotation(RectEdge edge);

// Returns the target's anchored position, moved as little as possible so that the target stays within the bounds.
Engine::Vec2 GetBoundaryPosition(const Engine::RectTransform& bounds, const Engine::Vec2& targetHalfSize,
                                 const Engine::RectTransform& target);

}  // namespace Brimwick::Extensions
