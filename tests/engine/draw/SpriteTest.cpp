/*
 * Checks the geometry of sprites, how they are read from sheets, and that pictures survive being
 * written as PNG. The geometry tests draw into a Painter and compare a text of all vertices, so no
 * window is needed. Most numbers come from one sprite with transparent borders that were cut off:
 * sizes, pivots and fill amounts refer to the whole sprite, while only the rest is drawn.
 */
#include "engine/draw/Sprite.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/SpriteShape.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;

// The drawn vertices: position, and position in the texture in pixels.
std::string Describe(const Painter& painter, const Vec2& textureSize) {
    std::string text;
    for (const Vertex& vertex : painter.Vertices()) {
        // Texture coordinates run from 0 to 1. In pixels they can be compared with the numbers of
        // the sprite, and rounding hides errors of floats.
        const Vec2 pixel = vertex.uv * textureSize;
        text += fmt::format("{:.0f},{:.0f}:{:.0f},{:.0f} ", vertex.position.x, vertex.position.y, pixel.x, pixel.y);
    }
    return text;
}

// A sprite of 100 x 50 pixels. Without transparent borders it has 80 x 40, at (10, 20) in a texture of 200 x 100.
Sprite Banner(const Vec4& border = {20, 10, 30, 15}) {
    // The numbers are in pixels but for the pivot and the texture coordinates: 0.05 * 200 = 10 and
    // 0.2 * 100 = 20 give the corner in the texture. The borders are left, bottom, right and top.
    return Sprite(Sprite::Data{.texture = Texture::Create(Picture(200, 100)),
                               .uvMin = Vec2(0.05f, 0.2f),
                               .uvMax = Vec2(0.45f, 0.6f),
                               .size = Vec2(100, 50),
                               .trimMin = Vec2(10, 0),
                               .trimMax = Vec2(90, 40),
                               .pivot = Vec2(0.2f, 0),
                               .border = border});
}

TEST(Sprite, IsDrawnAroundItsPivot) {
    App app;
    SceneObject& object = SceneObject::Create();
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.SetSprite(Banner());
    const auto drawn = [&] {
        Painter painter;
        renderer.Draw(painter);
        return Describe(painter, {200, 100});
    };
    // The pivot is at 0.2 * 100 = 20, so the visible part from 10 to 90 lands at -10 to 70.
    EXPECT_EQ(drawn(), "-10,0:10,20 -10,40:10,60 70,40:90,60 70,0:90,20 ");
    renderer.SetFlipX(true);
    EXPECT_EQ(drawn(), "10,0:10,20 10,40:10,60 -70,40:90,60 -70,0:90,20 ");
    EXPECT_EQ(renderer.Bounds(), (Rect{{-70, 0}, {10, 40}}));
    renderer.SetFlipY(true);
    object.SetLocalPosition({1000, 0, 0});
    object.SetLocalRotation(RotationFromDegrees(90));
    object.SetLocalScale({2, 1, 1});
    // The corner (10, 40) is flipped to (10, -40), scaled to (20, -40), turned to (40, 20) and
    // moved to (1040, 20).
    EXPECT_EQ(drawn(), "1000,20:10,20 1040,20:10,60 1040,-140:90,60 1000,-140:90,20 ");
}

TEST(Sprite, CanBeSlicedAndFilled) {
    Sprite banner = Banner(Vec4(0));
    const Mat4 transform(1);
    const auto drawn = [&](const Rect& area, auto draw) {
        Painter painter;
        draw(SpriteShape{banner, area, transform, {}}, painter);
        return Describe(painter, {200, 100});
    };
    const auto fill = [&](Fill from, float amount) {
        return drawn({{0, 0}, {100, 50}}, [&](auto shape, auto& painter) { shape.DrawFilled(painter, from, amount); });
    };
    EXPECT_EQ(fill(Fill::Left, 0.5f), "10,0:10,20 10,40:10,60 50,40:50,60 50,0:50,20 ");
    EXPECT_EQ(fill(Fill::Right, 0.5f), "50,0:50,20 50,40:50,60 90,40:90,60 90,0:90,20 ");
    // A tenth of the height is the part from 45 to 50, but the picture ends at 40.
    EXPECT_EQ(fill(Fill::Top, 0.1f), "");  // only the transparent border
    // A quarter clockwise from the top is the upper right one, from (50, 25) to (100, 50), of
    // which the picture fills the part up to (90, 40).
    EXPECT_EQ(fill(Fill::Clockwise, 0.25f), "50,25:50,45 50,40:50,60 90,40:90,60 90,25:90,45 ");
    EXPECT_EQ(fill(Fill::Clockwise, 1), fill(Fill::Bottom, 1));

    banner = Banner();
    // Borders keep their size and the middle stretches: 200 - 30 = 170 and 100 - 15 = 85. Where
    // the area is too narrow, the borders shrink in proportion: 20 + 30 have to fit into 25, so
    // the left one gets 10 and nothing is left for the middle.
    const auto slice = [](auto shape, auto& painter) { shape.DrawSliced(painter); };
    // The middle part, then the one above it, without the transparent border.
    EXPECT_THAT(drawn({{0, 0}, {200, 100}}, slice), testing::HasSubstr("20,10:20,30 20,85:20,55 170,85:70,55 "));
    EXPECT_THAT(drawn({{0, 0}, {200, 100}}, slice), testing::HasSubstr("20,85:20,55 20,90:20,60 170,90:70,60 "));
    // The rectangle has half the width of the borders.
    EXPECT_THAT(drawn({{0, 0}, {25, 100}}, slice), testing::HasSubstr("10,10:20,30 10,85:20,55 10,85:20,55 "));
    const auto sliceHalf = [](auto shape, auto& painter) { shape.DrawFilled(painter, Fill::Left, 0.5f); };
    // Filling cuts the sliced sprite at 100. That is 80 of the 150 units of the middle part, so
    // the texture is cut at 20 + 50 * 80 / 150, about 47.
    EXPECT_THAT(drawn({{0, 0}, {200, 100}}, sliceHalf), testing::HasSubstr("20,10:20,30 20,85:20,55 100,85:47,55 "));
}

TEST(Sprite, IsFoundInItsSheet) {
    const TemporaryFolder art;
    art.Write("ui.txt", R"(page ui.texture 256 128
# name  transform       size   trimmed pivot   per unit border
coin    64 32 32 64 40 70  4 6     0.5 0   2        0 0 0 0
page ui-2.texture 64 64
star    0 0 64 64   64 64  0 0     0.5 0.5 1        1 2 3 4
)");
    art.Write("bad.txt", "page bad.texture 9 9\ncoin 64 32\n");
    App app({.contentFolder = art.Path()});
    const Sprite coin = Sprite::Find("ui/coin");
    ASSERT_TRUE(coin);
    // The piece starts at (64, 32) and is 32 x 64 large on a page of 256 x 128, which gives 64 /
    // 256 and 32 / 128. Its trimmed corner (4, 6) plus its size is (36, 70).
    EXPECT_EQ(coin->uvMin, Vec2(0.25f, 0.25f));
    EXPECT_EQ(coin->uvMax, Vec2(0.375f, 0.75f));
    EXPECT_EQ(coin->trimMax, Vec2(36, 70));
    EXPECT_EQ(Sprite::Find("ui/star")->border, Vec4(1, 2, 3, 4));
    EXPECT_EQ(Sprite::Find("ui/star")->texture->Height(), 64);
    EXPECT_THAT(Sprite::InSheet("ui"), ElementsAre(coin, Sprite::Find("ui/star")));
    Assets::UnloadUnused();
    // The sprite is still held here, so unloading must not replace it by another one.
    EXPECT_EQ(Sprite::Find("ui/coin"), coin);
    for (const char* path : {"ui/icons", "ui/", "ui", "", "none/coin"}) EXPECT_FALSE(Sprite::Find(path)) << path;
    EXPECT_THROW(Sprite::Find("bad/coin"), std::runtime_error);
}

TEST(Picture, SurvivesAsPng) {
    Picture picture(3, 2, {10, 20, 30, 255});
    picture.At(2, 0) = {200, 100, 50, 255};
    const auto reread = [&] {
        const auto read = Picture::FromPng(picture.ToPng());
        return read && read->width == 3 && read->pixels == picture.pixels;
    };
    const std::string opaque = picture.ToPng();
    // A PNG starts with 8 bytes of signature, 8 of chunk length and name, 8 of width and height
    // and 1 of bit depth. Then comes the colour type, where 2 is RGB.
    EXPECT_EQ(opaque[25], 2) << "the colour type without alpha";
    EXPECT_TRUE(reread());
    // Even the colour of an invisible pixel has to survive.
    picture.At(0, 1) = {7, 8, 9, 0};
    EXPECT_TRUE(reread());
    EXPECT_FALSE(Picture::FromPng(opaque.substr(0, opaque.size() / 2)));
    EXPECT_FALSE(Picture::FromPng("<html>"));
}

}  // namespace
}  // namespace Engine
