/*
 * Starts tweens on a scene object, steps the App by fixed times and compares position, scale or
 * angle.
 */
#include "engine/tween/ObjectTweens.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/App.h"

namespace Engine {
namespace {

class ObjectTweensTest : public testing::Test {
protected:
    void ExpectDegrees(float expected) {
        // Brings the difference into -180 to 180, so that 190 and -170 count as the same angle.
        const float apart = std::remainder(DegreesOf(object.LocalRotation()) - expected, 360.0f);
        EXPECT_NEAR(apart, 0, 0.01f) << "instead of " << expected;
    }

    // Declared first, so the App exists before the objects are created.
    App app;
    SceneObject& parent = SceneObject::Create("Parent");
    SceneObject& object = SceneObject::Create("Object", &parent);
};

TEST_F(ObjectTweensTest, MoveAndScaleInWorldOrLocalSpace) {
    parent.SetLocalPosition({100, 0, 0});
    // A world position: with the parent at x = 100, it is (0, 20, 4) locally.
    MoveTo(object, {100, 20, 4}, 0.1f);
    app.Step(0.1f);
    EXPECT_EQ(object.LocalPosition(), Vec3(0, 20, 4));

    MoveLocalXTo(object, 8, 0.1f);
    MoveLocalYTo(object, 9, 0.1f);
    ScaleTo(object, 2, 0.1f);
    app.Step(0.1f);
    EXPECT_EQ(object.LocalPosition(), Vec3(8, 9, 4));
    EXPECT_EQ(object.LocalScale(), Vec3(2));
}

TEST_F(ObjectTweensTest, RotateAlongTheShorterArcOrByAnAngle) {
    object.SetLocalRotation(RotationFromDegrees(170));
    // -150 equals 210, just 40 degrees ahead of 170, so halfway is 190. The longer arc would pass
    // 10.
    RotateLocalTo(object, -150, 0.2f).SetEase(Ease::Linear);
    app.Step(0.1f);
    ExpectDegrees(190);
    app.Step(0.1f);
    ExpectDegrees(210);

    // Keeps full turns: 210 + 90 = 300, then 480 or 120, and finally 930 or 210.
    RotateLocalBy(object, 720, 0.4f).SetEase(Ease::Linear);
    app.Step(0.05f);
    ExpectDegrees(300);
    app.Step(0.1f);
    ExpectDegrees(120);
    app.Step(0.25f);
    ExpectDegrees(210);
}

TEST_F(ObjectTweensTest, AddUpWhenTheyMoveByAnOffset) {
    object.SetLocalPosition({5, 5, 2});
    MoveLocalBy(object, {10, 0, 0}, 0.2f);
    MoveLocalBy(object, {10, 4, 0}, 0.3f);
    app.Step(0.1f);
    // Changes z between steps; the tweens must add to it, not overwrite it.
    object.SetLocalPosition(object.LocalPosition() + Vec3(0, 0, 1));
    app.Step(0.2f);
    EXPECT_NEAR(glm::distance(object.LocalPosition(), Vec3(25, 9, 3)), 0, 0.0001f);
}

}  // namespace
}  // namespace Engine
