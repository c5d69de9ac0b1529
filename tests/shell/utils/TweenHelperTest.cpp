/*
 * Starts the ready-made fades and scalings of TweenHelper on a fresh object and looks at its alpha
 * and scale after fixed amounts of time. Some helpers also destroy the object at the end, which
 * the tests notice through a weak reference.
 */
#include "shell/utils/TweenHelper.h"

#include <gmock/gmock.h>

#include <vector>

#include "engine/App.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Qarn {
namespace {

using Engine::CanvasGroup;
using Engine::SceneObject;
using Engine::Vec3;

class TweenHelperTest : public testing::Test {
protected:
    void Wait(float seconds) {
        // Repeated subtraction leaves a tiny remainder, which would cost an extra frame if this
        // compared with 0.
        for (; seconds > 0.0001f; seconds -= 0.05f) app.Step(0.05f);
    }

    Engine::App app;
    SceneObject& object = SceneObject::Create();
    // Becomes false once the object is destroyed, when the plain reference above must no longer be
    // used.
    Engine::Ref<SceneObject> reference = &object;
};

template <class T>
class FadeTest : public TweenHelperTest {};
using Faded = testing::Types<Engine::SpriteRenderer, Engine::MeshRenderer, Engine::Image>;
TYPED_TEST_SUITE(FadeTest, Faded);

TYPED_TEST(FadeTest, ChangesOnlyTheAlpha) {
    // The base class depends on the type parameter, so its members need this-> and the call needs
    // the word template.
    auto& target = this->object.template Add<TypeParam>();
    target.SetColor({0.25f, 0.5f, 0.75f, 1});
    TweenHelper::FadeTo(target, 0.5f);
    this->Wait(0.15f);
    EXPECT_EQ(target.GetColor(), (Engine::Color{0.25f, 0.5f, 0.75f, 0.5f}));
}

TEST_F(TweenHelperTest, FadesAndScalesTogether) {
    auto& group = object.Add<CanvasGroup>();
    // 0.1 is a delay: alpha is still 1 after that time, and the fade itself is over 0.15 seconds
    // later.
    TweenHelper::ScaleFadeOut(group, 0.1f);
    Wait(0.1f);
    EXPECT_EQ(group.Alpha(), 1);
    Wait(0.1f);
    EXPECT_LT(group.Alpha(), 1);
    EXPECT_GT(object.LocalScale().x, 1);
    Wait(0.05f);
    EXPECT_EQ(group.Alpha(), 0);
    EXPECT_EQ(object.LocalScale(), Vec3(1.2f));

    TweenHelper::ScaleFadeInTo(group, 0.5f);
    Wait(0.2f);
    EXPECT_EQ(group.Alpha(), 1);
    EXPECT_EQ(object.LocalScale(), Vec3(0.5f));
    TweenHelper::ScaleFadeOutTo(group, 0.5f);
    Wait(0.15f);
    // The target scale is a factor of the usual end: 0.5 * 1.2 = 0.6.
    EXPECT_EQ(object.LocalScale(), Vec3(0.6f));
}

TEST_F(TweenHelperTest, DestroysTheObjectAfterFadingOut) {
    auto& group = object.Add<CanvasGroup>();
    TweenHelper::FadeToFadeOutRemove(group, 0.5f, 0.25f, 0.5f, 1);
    std::vector<float> alphas;
    for (int i = 0; i < 5; ++i) {
        app.Step(0.25f);
        alphas.push_back(group.Alpha());
    }
    // The alpha is still 1 after one second and half gone at 1.25 seconds.
    EXPECT_THAT(alphas, testing::Pointwise(testing::FloatNear(0.001f), {1.0f, 1.0f, 1.0f, 1.0f, 0.5f}));
    app.Step(0.25f);
    // The object is still there after 1.5 seconds, and the next frame removes it.
    EXPECT_TRUE(reference);
    app.Step(0.25f);
    EXPECT_FALSE(reference);
}

TEST_F(TweenHelperTest, KeepsTheObjectIfTheTweenIsKilled) {
    auto& group = object.Add<CanvasGroup>();
    const Engine::Tween tween = TweenHelper::ScaleFadeOutRemove(group);
    Wait(0.1f);
    // Killing the tween must also cancel the removal at its end, so the object is still there
    // after the wait.
    tween.Kill();
    Wait(0.2f);
    EXPECT_TRUE(reference);
}

TEST_F(TweenHelperTest, ThrobsFromAGivenTime) {
    TweenHelper::ThrobInfinite(object, 0.5f);
    // Holds before any frame has run, so the tween jumps to the given time as soon as it is
    // created.
    EXPECT_FLOAT_EQ(object.LocalScale().x, 1.05f);
    Wait(0.5f);
    EXPECT_NEAR(object.LocalScale().x, 0.95f, 0.001f);
    Wait(10.5f);
    // 11 seconds have passed in all, and the scale is back at its first value, so it keeps
    // swinging without drifting away.
    EXPECT_NEAR(object.LocalScale().x, 1.05f, 0.001f);
}

}  // namespace
}  // namespace Qarn
