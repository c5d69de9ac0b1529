/*
 * Places rectangles by presets, which index a shared table of anchors, and computes positions and
 * rotations at the edges of other rectangles. The setters change the rectangle they get, while the
 * other functions only return a value for the caller to apply.
 */
#include "framework/extensions/RectTransformExtensions.h"

#include <iterator>

#include "engine/base/Format.h"
#include "engine/files/Log.h"
#include "engine/scene/SceneObject.h"

namespace Brimwick::Extensions {

using Engine::Rect;
using Engine::RectTransform;
using Engine::Vec2;
using Engine::Vec3;

namespace {

// The anchors of each AnchorPreset. The first nine are points, and also the pivots of the PivotPresets.
constexpr Rect Anchors[] = {
    {{0, 1}, {0, 1}},       {{0.5f, 1}, {0.5f, 1}},       {{1, 1}, {1, 1}},
    {{0, 0.5f}, {0, 0.5f}}, {{0.5f, 0.5f}, {0.5f, 0.5f}}, {{1, 0.5f}, {1, 0.5f}},
    {{0, 0}, {0, 0}},       {{0.5f, 0}, {0.5f, 0}},       {{1, 0}, {1, 0}},
    {{0, 1}, {1, 1}},       {{0, 0.5f}, {1, 0.5f}},       {{0, 0}, {1, 0}},
    {{0, 0}, {0, 1}},       {{0.5f, 0}, {0.5f, 1}},       {{1, 0}, {1, 1}},
    {{0, 0}, {1, 1}},
};

}  // namespace

void SetAnchor(RectTransform& rect, AnchorPreset preset, int offsetX, int offsetY) {
    rect.SetAnchoredPosition(Vec2(offsetX, offsetY));
    // The preset's number is its row in Anchors, so the enum and the table must keep the same
    // order. A negative number becomes a huge index and is rejected by the same comparison as one
    // that is too large.
    const auto index = static_cast<std::size_t>(preset);
    if (index >= std::size(Anchors)) {
        return Engine::Log::Error(Engine::Format("Not supported anchor preset {0}", preset));
    }
    // An unsupported preset doesn't get here and keeps its old anchors, but the offset above is
    // applied either way.
    rect.SetAnchors(Anchors[index].min, Anchors[index].max);
}

void SetPivot(RectTransform& rect, PivotPreset preset) {
    const auto index = static_cast<std::size_t>(preset);
    // Only the first nine rows are points, where min and max are equal and can serve as a pivot.
    if (index > static_cast<std::size_t>(PivotPreset::BottomRight)) {
        return Engine::Log::Error(Engine::Format("Not supported pivot preset {0}", preset));
    }
    rect.SetPivot(Anchors[index].min);
}

Vec2 GetEdgeOffsetPosition(const RectTransform& rect, RectEdge edge, float edgeOffset) {
    Rect bounds = rect.Rect();
    for (const RectTransform* part : rect.Object().GetAllInChildren<RectTransform>()) {
        for (const Vec2& corner : part->Rect().Corners()) {
            // Goes through world space, so that a part's own position, rotation and scale count in
            // the bounds.
            const Vec2 point = rect.Object().ToLocal(part->Object().ToWorld(Vec3(corner, 0)));
            bounds = bounds.Including(point);
        }
    }
    // Bounds of 200 by 100 with an edgeOffset of 10 give (110, 60), so Right returns (110, 0) and
    // Top returns (0, 60).
    const Vec2 offset = bounds.Size() * 0.5f + edgeOffset;
    switch (edge) {
        case RectEdge::Left:
            return {-offset.x, 0};
        case RectEdge::Right:
            return {offset.x, 0};
        case RectEdge::Top:
            return {0, offset.y};
        case RectEdge::Bottom:
            return {0, -offset.y};
    }
    return {0, 0};
}

// Angles turn counterclockwise about z: 90 turns an arrow from down to right. Bottom needs no
// turn.
Vec3 GetEdgeRotation(RectEdge edge) {
    switch (edge) {
        case RectEdge::Left:
            return {0, 0, 270};
        case RectEdge::Right:
            return {0, 0, 90};
        case RectEdge::Top:
            return {0, 0, 180};
        case RectEdge::Bottom:
            break;
    }
    return {0, 0, 0};
}

Vec2 GetBoundaryPosition(const RectTransform& bounds, const Vec2& targetHalfSize, const RectTransform& target) {
    // The limits are relative to the target's anchors, and the half size is taken off as if the
    // pivot were at the target's centre. With bounds 400 wide, anchors at 0.5 and a half width of
    // 50, x may range from -150 to 150, so 180 becomes 150.
    const Vec2 upper = (Vec2(1) - target.AnchorMax()) * bounds.Size() - targetHalfSize;
    const Vec2 lower = -target.AnchorMin() * bounds.Size() + targetHalfSize;
    Vec2 position = target.AnchoredPosition();
    for (int axis : {0, 1}) {
        if (position[axis] >= upper[axis]) {
            position[axis] = upper[axis];
        } else if (position[axis] <= lower[axis]) {
            position[axis] = lower[axis];
        }
    }
    return position;
}

}  // namespace Brimwick::Extensions
