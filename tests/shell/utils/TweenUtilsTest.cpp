/*
 * Moves objects along cubic curves in local space, in world space and relative to where they are,
 * and checks that these tweens end with the object they move. It also covers the mapping from the
 * eases of actions to those of the engine.
 */
#include "shell/utils/TweenUtils.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/tween/ObjectTweens.h"

namespace Qarn {
namespace {

using namespace Engine;

TEST(TweenUtils, MovesAlongCurves) {
    App app;
    SceneObject& parent = SceneObject::Create();
    // Moves the parent away from the origin, so that local and world positions differ.
    parent.SetPosition({100, 0, 0});
    const auto make = [&] {
        SceneObject& object = SceneObject::Create("", &parent);
        // The curves are flat, so the z of 2 must survive them.
        object.SetLocalPosition({5, 5, 2});
        return &object;
    };
    SceneObject *local = make(), *world = make(), *delta = make();
    Vec2 seen{0, 0};
    const Vec2 from{0, 0}, p1{0, 40}, p2{40, 40}, to{40, 0};
    for (Tween tween :
         {TweenUtils::DoLocalMoveBezierCubic2D([&](const Vec2& point) { seen = point; }, from, p1, p2, to, 2),
          TweenUtils::DoLocalMoveBezierCubic2D(*local, from, p1, p2, to, 2),
          TweenUtils::DoMoveBezierCubic2D(*world, from, p1, p2, to, 2),
          TweenUtils::DoLocalDeltaMoveBezierCubic2D(*delta, from, p1, p2, to, 2)}) {
        // With a linear ease, half the time is also the middle of the curve, where the point is
        // (20, 30).
        tween.SetEase(Ease::Linear);
    }
    // Runs on the same object as the relative curve, to show that the two add up instead of
    // overwriting each other.
    MoveLocalBy(*delta, {0, 0, 8}, 2).SetEase(Ease::Linear);

    for (int frame = 0; frame < 4; ++frame) app.Step(0.25f);
    EXPECT_EQ(seen, Vec2(20, 30));
    EXPECT_EQ(local->LocalPosition(), Vec3(20, 30, 2));
    EXPECT_EQ(world->Position(), Vec3(20, 30, 2));
    // The curve adds (20, 30) to the start at (5, 5), and the other tween has added half of its 8
    // to the z of 2.
    EXPECT_EQ(delta->LocalPosition(), Vec3(25, 35, 6));
    for (int frame = 0; frame < 4; ++frame) app.Step(0.25f);
    // The end of the curve adds (40, 0), and z has got all of its 8.
    EXPECT_EQ(delta->LocalPosition(), Vec3(45, 5, 10));
}

TEST(TweenUtils, EndsWithTheMovedObjectWhateverItsTarget) {
    App app;
    const SceneObject& owner = SceneObject::Create();
    const Vec2 from{0, 0}, to{40, 0};
    // The first function is overloaded, so its address needs a cast to choose the version that
    // takes an object.
    for (const auto move :
         {static_cast<Tween (*)(SceneObject&, const Vec2&, const Vec2&, const Vec2&, const Vec2&, float)>(
              &TweenUtils::DoLocalMoveBezierCubic2D),
          &TweenUtils::DoMoveBezierCubic2D, &TweenUtils::DoLocalDeltaMoveBezierCubic2D}) {
        SceneObject& moved = SceneObject::Create();
        // The new target outlives the moved object, so a tween that watched only its target would
        // go on with an object that is gone.
        const Tween tween = move(moved, from, from, to, to, 2).SetTarget(owner);
        Destroy(moved);
        // Half a second is well short of the 2 seconds, so the tween can't have ended by itself.
        for (int frame = 0; frame < 2; ++frame) app.Step(0.25f);
        EXPECT_FALSE(tween.IsAlive());
    }
}

TEST(TweenUtils, ConvertsTheEasesOfActions) {
    EXPECT_EQ(TweenUtils::GetEaseWithActionEase(ActionEase::IN_OUT), Ease::Linear);
    const Ease defaultEase = TweenUtils::GetEaseWithActionEase(ActionEase::NONE);
    EXPECT_EQ(defaultEase, Ease::OutQuad);
    // An unknown value must give the same ease as NONE rather than fail.
    EXPECT_EQ(TweenUtils::GetEaseWithActionEase(static_cast<ActionEase>(-1)), defaultEase)
        << "a word that no level should have";
}

}  // namespace
}  // namespace Qarn
