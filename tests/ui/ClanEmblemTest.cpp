/*
 * Renders one red emblem without a display and reads back the middle pixel to show that the colour
 * matrix is applied.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/App.h"
#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "ui/kit/ClanEmblemImage.h"

namespace Qarn {
namespace {

TEST(ClanEmblemImage, ChangesTheColoursOfItsSprite) {
    using namespace Engine;
    // SDL picks its driver when video starts, so this must come before the window.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    App app;
    Window window({.width = 40, .height = 20});
    SceneObject::Create("camera").Add<Camera>().SetSize(Canvas::Height / 2);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    auto& emblem = SceneObject::Create("emblem", &canvas).Add<ClanEmblemImage>();
    emblem.SetColor({1, 0, 0, 1});
    Mat4 redToGreen(1);
    // Entry 0 is what red turns into, so (1, 0, 0, 1) becomes (0, 1, 0, 1).
    redToGreen[0] = {0, 1, 0, 0};
    emblem.SetColorMatrix(redToGreen);
    app.Step(0.01f);
    const Color32 pixel = window.TakeScreenshot().At(20, 10);
    EXPECT_EQ(pixel.r, 0);
    EXPECT_EQ(pixel.g, 255);
    EXPECT_EQ(pixel.b, 0);
}

}  // namespace
}  // namespace Qarn
