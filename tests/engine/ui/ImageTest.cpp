/*
 * Tests what images put on the screen. Drawn runs the world's renderers through a Painter and
 * writes the resulting quads in drawing order as text, with opacity and clip, so that expectations
 * are short strings. The tests build UI from templates, change it and call Drawn again; the last
 * one checks that an image which covers the whole screen keeps what lies behind it from being
 * drawn.
 */
#include "engine/ui/Image.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/draw/RendererGroup.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

class ImageTest : public UiTest {
protected:
    // The drawn rectangles on the screen, with opacity and clip.
    static std::string Drawn() {
        Painter painter;
        // The painter has to know the cover before drawing starts, since it decides what is left
        // out.
        painter.SetCover(Scenes::FindComponent<Camera>()->FindCover());
        RendererList::World().DrawSorted(painter);
        std::string drawn;
        for (const Painter::Batch& batch : painter.Batches()) {
            // A quad has six indices, the first of which leads to its first corner; corners 0 and
            // 2 lie opposite each other.
            for (std::size_t i = 0; i < batch.indexCount; i += 6) {
                const Vertex* corners = &painter.Vertices()[painter.Indices()[batch.firstIndex + i]];
                drawn += Text({corners[0].position, corners[2].position});
                // Opacity is rounded down to whole percents: 0.8 is stored as 204, and 204 * 100 /
                // 255 gives 80.
                if (corners->color.a != 255) drawn += fmt::format(" {}%", corners->color.a * 100 / 255);
                if (batch.clip) drawn += " in " + Text(*batch.clip);
                drawn += "; ";
            }
        }
        return drawn;
    }
    static std::string Text(const Rect& rect) {
        return fmt::format("{:g},{:g} {:g},{:g}", rect.min.x, rect.min.y, rect.max.x, rect.max.y);
    }
    static Sprite MakeSprite(float width, float height, float border = 0) {
        Sprite::Data data;
        data.texture = Texture::Create(Picture(1, 1));
        data.size = data.trimMax = {width, height};
        data.border = Vec4(border);
        return Sprite(data);
    }
};

TEST_F(ImageTest, DrawsInItsRectangle) {
    Image& image = Make("<template rect='left 200 100 at 1000 0'><Image/></template>").Require<Image>();
    EXPECT_EQ(Drawn(), "0,-50 200,50; ");
    image.SetSprite(MakeSprite(50, 50));
    EXPECT_EQ(Drawn(), "0,-50 200,50; ");
    image.SetPreserveAspect(true);
    // The square sprite becomes 100 by 100 in the middle of the 200 by 100 rectangle, from 50 to
    // 150. Filling a quarter of that then ends at 75.
    EXPECT_EQ(Drawn(), "50,-50 150,50; ");
    image.SetFillAmount(0.25f);
    EXPECT_EQ(Drawn(), "50,-50 75,50; ");
    // The sprite's 50 by 50 replaces the size of the rectangle, around the same centre at x = 100.
    image.SetNativeSize();
    image.SetFillAmount(1);
    EXPECT_EQ(Drawn(), "75,-25 125,25; ");
}

// Masks and groups also affect renderers that aren't part of the UI, such as figures. They can be nested, and affect
// touches, too.
TEST_F(ImageTest, MasksClipAndGroupsFade) {
    SceneObject& window = Make(R"(
        <template rect="100">
          <Image/><CanvasGroup alpha="0.8"/>
          <node name="View" rect="60"><RectMask/>
            <node name="Inner" rect="40 100"><RectMask/><CanvasGroup alpha="0.5"/>
              <node rect="20 at 30 0"><Image/></node>
            </node>
            <node rect="200 20"><Image/></node>
          </node>
          <node name="Badge" rect="10"><Image/></node>
        </template>)");
    // Opacities multiply along the parents, 0.8 * 0.5 = 40%, and clips intersect: Inner reaches 50
    // up and down, but View cuts it at 30. Badge stands beside View and so isn't clipped.
    EXPECT_EQ(
        Drawn(),
        "-50,-50 50,50 80%; 20,-10 40,10 40% in -20,-30 20,30; -100,-10 100,10 80% in -30,-30 30,30; -5,-5 5,5 80%; ");
    const auto touched = [](const Vec2& point) {
        const SceneObject* object = Touches::ObjectAt(OnScreen(point));
        // The parent's name tells the images apart: at 0 Badge is hit, whose parent is the window;
        // at 29 the wide bar in View; at 31 the mask cuts off the bar, so the window itself is
        // hit.
        return object ? object->Parent()->Name() : "none";
    };
    EXPECT_EQ(touched({0, 0}), window.Name());
    EXPECT_EQ(touched({29, 0}), "View");
    EXPECT_EQ(touched({31, 0}), "canvas");
    window.Require<CanvasGroup>().SetTakesTouches(false);
    EXPECT_EQ(touched({0, 0}), "none");
}

TEST_F(ImageTest, WhatCoversTheScreenHidesTheRest) {
    Make("<template rect='10'><Image/></template>");
    const auto isHidden = [] { return Drawn().find("-5,-5 5,5") == std::string::npos; };
    const struct {
        const char* popup;
        bool hidesTheRest;
    } cases[] = {
        {"<Image/>", true},
        {"<CanvasGroup/><RectMask/><node><CanvasGroup/><Image/></node>", true},
        {"<CanvasGroup alpha='0.9'/><node><Image/></node>", false},
        {"<Image color='#000000F0'/>", false},
        {"<Image fillAmount='0.9'/>", false},
        {"<node rect='fill 0 0 1 0'><Image/></node>", false},
        {"<node rect='fill 0 0 1 0'><RectMask/><node rect='9000'><Image/></node></node>", false},
        {"<node rotation='5'><Image/></node>", false},
        {"<node rect='9000' rotation='5'><Image/></node>", true},
    };
    for (const auto& [popup, hidesTheRest] : cases) {
        SceneObject& object =
            Make(fmt::format("<template>{}<node rect='20'><Image color='#00000080'/></node></template>", popup));
        // The rest is hidden if an image that fills the screen is opaque, completely filled and
        // not clipped to less. A rotated one has to be large enough to reach the corners.
        EXPECT_EQ(isHidden(), hidesTheRest) << popup;
        // The translucent square stands in front of the cover and must stay visible.
        EXPECT_THAT(Drawn(), testing::HasSubstr("-10,-10 10,10")) << popup;
        // The popup has to be gone at once, both for the next check and for the next case.
        DestroyNow(object);
        EXPECT_FALSE(isHidden());
    }

    // The two pictures differ by a single step of opacity: 255 counts as opaque, 254 doesn't.
    content_.Write("meadow.texture", TextureFile::Write(Picture(8, 8, {0, 255, 0, 255})));
    content_.Write("cloud.texture", TextureFile::Write(Picture(8, 8, {0, 255, 0, 254})));
    Image& image = Make("<template><Image/></template>").Require<Image>();
    image.SetSprite(Sprite(Assets::Find<Texture>("meadow")));
    EXPECT_TRUE(isHidden());
    image.SetSprite(Sprite(Assets::Find<Texture>("cloud")));
    EXPECT_FALSE(isHidden());
}

}  // namespace
}  // namespace Engine
