/*
 * Checks helpers that change single coordinates of a UI rectangle, apply anchor and pivot presets,
 * keep a target inside bounds and find a position beyond an edge. The fixture builds a parent of
 * 100 by 200 with one child, and the expected numbers derive from that size.
 */
#include "framework/extensions/RectTransformExtensions.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "support/CapturedLog.h"

namespace Brimwick::Extensions {
namespace {

using Engine::RectTransform;
using Engine::SceneObject;
using Engine::Vec2;

class RectTransformExtensionsTest : public testing::Test {
protected:
    RectTransformExtensionsTest() {
        // With both anchors on one point, the size does not depend on anything around the parent.
        parent.SetAnchors({0, 0}, {0, 0});
        parent.SetSize({100, 200});
    }

    Engine::App app;
    RectTransform& parent = SceneObject::Create().EnsureRectTransform();
    RectTransform& rect = SceneObject::Create({}, &parent.Object()).EnsureRectTransform();
};

TEST_F(RectTransformExtensionsTest, SettersKeepTheOtherCoordinates) {
    rect.SetOffsets({10, 10}, {-10, -10});
    SetOffsetMaxX(rect, -30);
    EXPECT_EQ(rect.OffsetMin(), Vec2(10, 10));
    EXPECT_EQ(rect.OffsetMax(), Vec2(-30, -10));
    SetAnchoredPositionY(rect, 5);
    // Changing the offsets gave a size delta of (-40, -20) and an anchored x of 10 - 40 / 2 = -10.
    // Setting the width to 0 must leave that x alone.
    SetSizeDeltaX(rect, 0);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(-10, 5));
    EXPECT_EQ(rect.SizeDelta(), Vec2(0, -20));
}

TEST_F(RectTransformExtensionsTest, PresetsNameSidesAndCorners) {
    SetAnchor(rect, AnchorPreset::VertStretchRight, 3, 4);
    SetPivot(rect, PivotPreset::MiddleRight);
    EXPECT_EQ(rect.AnchorMin(), Vec2(1, 0));
    EXPECT_EQ(rect.AnchorMax(), Vec2(1, 1));
    EXPECT_EQ(rect.Pivot(), Vec2(1, 0.5f));
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(3, 4));

    Engine::CapturedLog log;
    // Values outside the presets are logged and leave anchors and pivot as they were. The anchored
    // position still changes, to the default offset of 0.
    SetAnchor(rect, AnchorPreset(16));
    SetPivot(rect, PivotPreset(9));
    EXPECT_EQ(log.Take(), "Not supported anchor preset 16\nNot supported pivot preset 9\n");
    EXPECT_EQ(rect.AnchorMin(), Vec2(1, 0));
    EXPECT_EQ(rect.Pivot(), Vec2(1, 0.5f));
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(0, 0));
}

TEST_F(RectTransformExtensionsTest, ATargetStaysWithinItsBounds) {
    SetAnchor(rect, AnchorPreset::MiddleCenter);
    struct Case {
        Vec2 position, expected;
    };
    for (const auto& [position, expected] : {
             // Measured from the centre, the parent reaches 50 by 100. Taking {10, 20} off each
             // side leaves limits of 40 and 80.
             Case{{45, 95}, {40, 80}},
             Case{{-45, -95}, {-40, -80}},
             Case{{0, 70}, {0, 70}},
         }) {
        rect.SetAnchoredPosition(position);
        EXPECT_EQ(GetBoundaryPosition(parent, {10, 20}, rect), expected) << position.x;
    }
    rect.SetAnchoredPosition({0, 0});
    // A margin of 60 exceeds the half width of 50, so the limits cross at 10 and -10, and the
    // upper one wins.
    EXPECT_EQ(GetBoundaryPosition(parent, {60, 20}, rect), Vec2(-10, 0));
}

TEST_F(RectTransformExtensionsTest, EdgesIncludeAllChildren) {
    rect.SetOffsets({0, 0}, {40, 0});
    rect.Object().SetLocalScale({1, 2, 1});
    parent.Object().SetLocalScale({5, 5, 5});
    // The child makes the bounds 140 wide (100 + 40) and 400 high (200 doubled by its scale). Half
    // of each plus 3 gives 73 and 203; the parent's own scale does not count.
    EXPECT_EQ(GetEdgeOffsetPosition(parent, RectEdge::Right, 3), Vec2(73, 0));
    EXPECT_EQ(GetEdgeOffsetPosition(parent, RectEdge::Bottom, 3), Vec2(0, -203));
}

}  // namespace
}  // namespace Brimwick::Extensions
