/*
 * Draws small scenes with OpenGL in an offscreen window and compares single pixels of the
 * screenshots. The fixture sets up a folder for art, the app, a window and a camera. Tests write
 * files and add objects, then Drawn runs a frame and returns the picture, in which At finds a
 * pixel by its place relative to the centre. World positions can be used for that as long as the
 * camera keeps its usual size and place. Without a window the tests are skipped.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "engine/App.h"
#include "engine/draw/Camera.h"
#include "engine/draw/FadeLayer.h"
#include "engine/draw/RendererGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Engine {

// GoogleTest calls this to show a colour in the message of a failed expectation, and so does
// PrintToString in the matcher below.
void PrintTo(Color32 color, std::ostream* stream) { *stream << ToText(ToColor(color)); }

namespace {

constexpr Color32 Black{0, 0, 0, 255}, Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255};
constexpr Color32 Nothing{0, 0, 0, 0}, DarkRed{128, 0, 0, 255};

// Allows for drivers that round differently.
MATCHER_P(Looks, color, "looks like " + testing::PrintToString(color)) {
    // Half of 255 is 127.5, which may be stored as 127 or 128. Both pass for 128.
    const auto near = [](int a, int b) { return std::abs(a - b) <= 1; };
    return near(arg.r, color.r) && near(arg.g, color.g) && near(arg.b, color.b) && near(arg.a, color.a);
}

// Without smoothing the edges stay hard, so that pixels next to an edge have exact colours too.
Sprite Square(int size, Color32 color = {}) {
    return Sprite(Texture::Create(Picture(size, size, color), {.smooth = false}));
}

Color32 At(const Picture& picture, const Vec2& position) {
    // The centre of a screen of 40 x 20 is the pixel (20, 10), and row 0 is at the bottom. So x
    // may be -20 to 19 and y -10 to 9, and nothing checks that here.
    return picture.At(static_cast<int>(position.x) + picture.width / 2,
                      static_cast<int>(position.y) + picture.height / 2);
}

// A blue square in front of a larger red one.
struct Squares : Renderer {
    void Draw(Painter& painter) override {
        FadeLayer::Draw(painter, opacity, [this](Painter& parts) {
            // The layer fades both quads together. The first four corners are the red square, so
            // the blue one covers it.
            Vertex* corners = parts.Quads(2, nullptr);
            SetQuad(corners, To2D(Object().LocalToWorld()), {{-4, -4}, {4, 4}}, {}, Red);
            SetQuad(corners + 4, To2D(Object().LocalToWorld()), {{-2, -2}, {2, 2}}, {}, Blue);
        });
    }
    float opacity = 1;
};
ENGINE_COMPONENT(Squares);

// Draws with OpenGL on a screen of 40 x 20 pixels. A world unit is a pixel, and the origin is in the centre.
class DrawingTest : public testing::Test {
protected:
    void SetUp() override {
        // Has to be set before the window is created, as SDL chooses its video driver when it
        // starts.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        try {
            window_.emplace(Window::Options{.width = 40, .height = 20});
        } catch (const std::exception& error) {
            GTEST_SKIP() << "NOTHING IS TESTED THAT DRAWS: " << error.what();
        }
        camera_ = &AddCamera();
    }

    static Camera& AddCamera() {
        Camera& camera = SceneObject::Create("camera").Add<Camera>();
        // The size is half of the visible height: 2 * 10 units on 20 pixels make a unit a pixel.
        camera.SetSize(10);
        return camera;
    }
    static SpriteRenderer& Add(const Sprite& sprite, const Vec2& position, const Color& color = {},
                               SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create({}, parent);
        object.SetLocalPosition(Vec3(position, 0));
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.SetSprite(sprite);
        renderer.SetColor(color);
        return renderer;
    }
    // A picture of 3 MB that takes 8 pixels on the screen, and isn't loaded yet.
    void AddLarge(const std::string& name, Color32 color, const Vec2& position) {
        art_.Write(name + ".texture", TextureFile::Write(Picture(800, 800, color)));
        Gpu::Instance().memoryMaximum = 0;  // so that no other thread loads it
        Add(Sprite(Assets::Require<Texture>(name)), position).Object().SetLocalScale({0.01f, 0.01f, 1});
    }
    // Each call is one more frame. Tests on loading rely on that and call it again to see the next
    // state.
    Picture Drawn() {
        app_.Step(0.01f);
        return window_->TakeScreenshot();
    }

    // The order of these members matters: the app is given the folder's path, and on destruction
    // the window goes before the app and the folder last.
    TemporaryFolder art_;
    App app_{{.artFolder = art_.Path()}};
    std::optional<Window> window_;
    Camera* camera_ = nullptr;
};

TEST_F(DrawingTest, PartsOfFadedObjectsDontShowThroughEachOther) {
    // The objects are moved by the same offset as the camera, so they appear at the listed
    // positions only if the layers follow the camera.
    camera_->Object().SetPosition({3, 1, 0});
    const Vec2 positions[] = {{-14, 5}, {-5, 5}, {4, 5}, {13, 5}, {-14, -5}, {19, -5}};  // the last one is cut off
    for (const Vec2& position : positions) {
        SceneObject& object = SceneObject::Create();
        object.SetPosition(Vec3(position + Vec2(3, 1), 0));
        object.Add<Squares>().opacity = 0.5f;
    }
    const Picture screen = Drawn();
    for (const Vec2& position : positions) {
        // The whole object is blue here, so half of it on black is (0, 0, 128). If each square
        // were faded alone, red would shine through as (64, 0, 128).
        EXPECT_THAT(At(screen, position), Looks(Color32{0, 0, 128, 255})) << position.x;
        EXPECT_THAT(At(screen, position + Vec2(-3, 3)), Looks(DarkRed)) << position.x;
    }
    EXPECT_THAT(At(screen, {0, -5}), Looks(Black));
}

TEST_F(DrawingTest, ShowsSprites) {
    Picture corners(2, 2, Red);
    corners.At(1, 0) = Green;
    corners.At(0, 1) = Blue;
    // At half a pixel per unit the picture of 2 x 2 is drawn 4 x 4 large, from (8, 3) to (12, 7).
    // Its row 1 is the upper one, so blue is above red.
    auto& sprite = Add(Sprite(Texture::Create(corners, {.smooth = false}), {0.5f, 0.5f}, 0.5f), {10, 5});
    // The higher order puts it in front, where it halves the red below it at (9, 4).
    Add(Square(2), {10, 5}, {0, 0, 0, 0.5f}).SetSortingOrder(1);
    Add(Square(4, {255, 0, 0, 128}), {-10, -5});
    Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {8, 3}), Looks(Red));
    EXPECT_THAT(At(drawn, {11, 3}), Looks(Green));
    EXPECT_THAT(At(drawn, {8, 6}), Looks(Blue));
    EXPECT_THAT(At(drawn, {9, 4}), Looks(DarkRed));
    EXPECT_THAT(At(drawn, {-10, -5}), Looks(DarkRed));
    EXPECT_THAT(At(drawn, {0, 0}), Looks(Black));
    sprite.SetFlipX(true);
    EXPECT_THAT(At(Drawn(), {11, 3}), Looks(Red));
}

TEST_F(DrawingTest, DrawsOnlyForScreenshots) {
    window_.reset();
    window_.emplace(Window::Options{.width = 40, .height = 20, .onlyScreenshots = true});
    auto& sprite = Add(Square(2, Red), {});
    EXPECT_THAT(At(Drawn(), {}), Looks(Red));
    sprite.SetColor({0, 0, 0, 1});
    EXPECT_THAT(At(Drawn(), {}), Looks(Black));
    AddLarge("mist", {255, 0, 0, 128}, {-10, 0});
    AddLarge("haze", {255, 0, 0, 128}, {10, 0});
    // Both pictures must be there in this very frame, while a window that goes on drawing may
    // spread the loading over several frames, as the next test shows.
    const Picture drawn = Drawn();
    for (const int x : {-10, 10}) EXPECT_THAT(At(drawn, {x, 0}), Looks(DarkRed)) << "there is no later frame";
}

TEST_F(DrawingTest, LargePicturesAppearOneAfterTheOther) {
    AddLarge("mist", {255, 0, 0, 128}, {-10, 0});
    AddLarge("haze", {255, 0, 0, 128}, {0, 0});
    AddLarge("wall", Red, {10, 0});
    Picture drawn = Drawn();
    // Only one of the translucent pictures is loaded in the first frame. The opaque one can't
    // wait, since it would leave a hole where it hides what is behind it.
    EXPECT_THAT(At(drawn, {-10, 0}), Looks(DarkRed));
    EXPECT_THAT(At(drawn, {0, 0}), Looks(Black));
    EXPECT_THAT(At(drawn, {10, 0}), Looks(Red)) << "what is behind it isn't drawn";
    EXPECT_THAT(At(Drawn(), {0, 0}), Looks(DarkRed));
    Texture::SetMipLimit(1);
    // The new limit applies to textures that are already shown. The next frame must still have
    // both, even if they can't be loaded anew at once.
    drawn = Drawn();
    for (const int x : {-10, 0}) EXPECT_THAT(At(drawn, {x, 0}), Looks(DarkRed)) << "what was there doesn't flicker";
}

TEST_F(DrawingTest, ShowsPiecesOfASheet) {
    Picture page(32, 16, Blue);
    // The piece is red below and translucent above. The page around it is blue, so a wrong offset
    // or a neighbouring pixel would be seen.
    for (int x = 8; x < 16; ++x) {
        for (int y = 0; y < 8; ++y) page.At(x, y) = y < 4 ? Red : Color32{255, 0, 0, 128};
    }
    for (const char* sheet : {"now", "later"}) {
        art_.Write(fmt::format("unit/{}.texture", sheet), TextureFile::Write(page));
        art_.Write(fmt::format("unit/{}.txt", sheet),
                   fmt::format("page {}.texture 32 16\nflag 8 0 8 8  8 8  0 0  0.5 0.5  1  0 0 0 0\n", sheet));
    }
    // One sheet is loaded before it is used, the other only when it is drawn. Both ways must show
    // the same piece.
    Await(app_, Sprite::LoadSheet("unit/now"));
    Add(Sprite::Find("unit/now/flag"), {-10, 0});
    Add(Sprite::Find("unit/later/flag"), {10, 0});
    const Picture drawn = Drawn();
    for (const int x : {-10, 10}) {
        EXPECT_THAT(At(drawn, {x - 4, -4}), Looks(Red));
        EXPECT_THAT(At(drawn, {x + 3, 3}), Looks(DarkRed));
        // The piece is 8 pixels wide and covers x - 4 to x + 3, so this is the first pixel beside
        // it.
        EXPECT_THAT(At(drawn, {x + 4, 3}), Looks(Black));
    }
}

TEST_F(DrawingTest, SmoothsScaledDownSprites) {
    Picture stripes(16, 16, {0, 0, 0, 255});
    for (int x = 0; x < 16; ++x) {
        // In each four columns the first and the last are red, as x % 4 is 0 or 3 there. At a
        // quarter of the size they become one pixel, and their average is half red.
        for (int y = 0; x % 4 % 3 == 0 && y < 16; ++y) stripes.At(x, y) = Red;
    }
    art_.Write("stripes.texture", TextureFile::Write(stripes));
    Add(Sprite(Assets::Find<Texture>("stripes")), {0, 0}).Object().SetLocalScale({0.25f, 0.25f, 1});
    EXPECT_THAT(At(Drawn(), {0, 0}), Looks(DarkRed)) << "though two black pixels are nearest";
}

TEST_F(DrawingTest, FreesTexturesWhileTheyArentDrawn) {
    // 4 bytes for each pixel and a level of half the width and height, which adds a quarter: 16384
    // + 4096 = 20480.
    constexpr std::size_t Bytes = 64 * 64 * 5;  // with the mipmap
    for (const char* name : {"field", "popup"}) {
        art_.Write(fmt::format("{}.texture", name), TextureFile::Write(Picture(64, 64, Red)));
    }
    Gpu& gpu = Gpu::Instance();
    // Returns the texture memory in use after so many frames. Time is counted in drawn frames, so
    // each one has to be shown.
    const auto memoryAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            app_.Step(0.01f);
            window_->Show();
        }
        return gpu.TextureMemory().now;
    };
    const std::size_t before = memoryAfter(1);
    Add(Sprite(Assets::Require<Texture>("field")), {0, 0});
    SceneObject& popup = Add(Sprite(Assets::Require<Texture>("popup")), {0, 0}).Object();
    memoryAfter(1);
    popup.SetActive(false);
    EXPECT_EQ(memoryAfter(1000), before + 2 * Bytes) << "there is enough memory";
    // Showing it for one more frame starts its wait again, after the 1000 frames in which it was
    // hidden.
    popup.SetActive(true);
    memoryAfter(1);
    popup.SetActive(false);
    gpu.memoryLimit = 0;
    // A limit of 0 is exceeded by anything, yet a texture stays for a while after its last use.
    // After 1000 more frames only the field is left, which is drawn all the time.
    EXPECT_EQ(memoryAfter(60), before + 2 * Bytes) << "it may come back soon";
    EXPECT_EQ(memoryAfter(1000), before + Bytes);
    art_.Write("popup.texture", TextureFile::Write(Picture(64, 64, Blue)));
    popup.SetActive(true);
    EXPECT_THAT(At(Drawn(), {0, 0}), Looks(Blue)) << "it was read again";

    // Nobody keeps this target, so after 100 frames its memory must be gone and only the two
    // textures count.
    RenderTarget::Take(100, 100);
    EXPECT_EQ(memoryAfter(100), before + 2 * Bytes);
    popup.SetActive(false);
    // Above the maximum the wait is much shorter: 20 frames are enough, where 60 weren't with the
    // limit alone.
    gpu.memoryMaximum = 0;
    EXPECT_EQ(memoryAfter(20), before + Bytes) << "memory is short";
}

TEST_F(DrawingTest, ContinuesWithoutDamagedFiles) {
    // The parameter is called color, so colour is undeclared and the shader doesn't compile.
    art_.Write("shaders/faulty.glsl", "vec4 Shade(vec4 color) { return colour; }");
    art_.Write("ui.texture", TextureFile::Write(Picture(8, 8, Red)).substr(0, 30));
    art_.Write("ui.txt", "page ui.texture 8 8\nflag 0 0 8 8  8 8  0 0  0.5 0.5  1  0 0 0 0\n");
    // Has to exist before the files are used, so that it gets their errors.
    CapturedLog log;
    Add(Square(4, Red), {-10, 0}).SetMaterial(Material::Create("faulty"));
    Add(Sprite::Find("ui/flag"), {10, 0});
    const Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {-10, 0}), Looks(Red)) << "as without a material";
    EXPECT_THAT(At(drawn, {10, 0}), Looks(Black));
    EXPECT_THAT(log.Take(), testing::AllOf(testing::HasSubstr("shaders/faulty.glsl: "),
                                           testing::HasSubstr("can't read the picture 'ui.texture'")));
}

TEST_F(DrawingTest, CamerasShowWhatTheySee) {
    Add(Square(4, Red), {0, 0});
    Add(Square(2, Green), {100, 0}).Object().SetLayer(1);
    camera_->SetLayers(LayerMask::Only(0));
    Camera& second = AddCamera();
    second.SetLayers(LayerMask::Only(1));
    // Half the size shows everything twice as large: the green square of 2 units covers 4 x 4
    // pixels from -2 to 1, and with them the whole red one.
    second.SetSize(5);
    second.Object().SetLocalPosition({100, 0, 0});
    second.SetOrder(1);

    Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {-2, -2}), Looks(Green)) << "twice as large";
    EXPECT_THAT(At(drawn, {-3, -2}), Looks(Black));
    second.SetSize(10);
    drawn = Drawn();
    EXPECT_THAT(At(drawn, {0, 0}), Looks(Green));
    EXPECT_THAT(At(drawn, {-2, 0}), Looks(Red));
    // With a background the second camera clears what the first has drawn. Without one it drew on
    // top of it.
    second.SetBackground(Color{0, 0, 1, 1});
    EXPECT_THAT(At(Drawn(), {-2, 0}), Looks(Blue));
    // Now it draws first, and the red square of the other camera lands on its blue background.
    second.SetOrder(-1);
    EXPECT_THAT(At(Drawn(), {-2, 0}), Looks(Red));
}

TEST_F(DrawingTest, CamerasBehindACoverDontDraw) {
    struct Counter : Renderer {
        void Draw(Painter&) override { ++draws; }
        int draws = 0;
    };
    const Counter& counter = SceneObject::Create().Add<Counter>();
    camera_->SetLayers(LayerMask::Only(0));
    Camera& front = AddCamera();
    front.SetLayers(LayerMask::Only(1));
    // The canvas then fills the view exactly, and the image covers the screen up to the corner
    // pixel that is checked.
    front.SetSize(Canvas::Height / 2);
    front.SetOrder(1);
    SceneObject& canvas = SceneObject::Create();
    canvas.SetLayer(1);
    canvas.Add<Canvas>();
    Image& popup = SceneObject::Create({}, &canvas).Add<Image>();
    popup.SetColor({1, 0, 0, 1});
    EXPECT_THAT(At(Drawn(), {-20, -10}), Looks(Red));
    EXPECT_EQ(counter.draws, 0);
    // A translucent cover needs what is behind it, so the first camera has to draw again: the
    // counter rises to 1, and red is mixed with black.
    popup.SetColor({1, 0, 0, 0.5f});
    EXPECT_THAT(At(Drawn(), {-20, -10}), Looks(DarkRed));
    EXPECT_EQ(counter.draws, 1);
}

TEST_F(DrawingTest, CamerasTranslatePoints) {
    SceneObject& object = camera_->Object();
    object.SetLocalPosition({100, 50, -1});
    // The view is now 80 x 40 units around (100, 50), so a pixel is 2 units. The lower left corner
    // is (100 - 40, 50 - 20) = (60, 30).
    camera_->SetSize(20);
    EXPECT_EQ(camera_->WorldToScreen({100, 50}), Vec2(20, 10));
    EXPECT_EQ(camera_->WorldToScreen({140, 70}), Vec2(40, 20));
    EXPECT_EQ(camera_->ScreenToWorld({0, 0}), Vec2(60, 30));
    EXPECT_EQ(camera_->WorldToViewport({120, 60}), Vec2(0.75f, 0.75f));
    EXPECT_EQ(camera_->ViewportToWorld({1, 0}), Vec2(140, 30));
    // The middle of the right edge is 40 units from the centre. After a quarter turn that is
    // straight up, at 50 + 40 = 90.
    object.SetLocalRotation(RotationFromDegrees(90));
    const Vec2 right = camera_->ViewportToWorld({1, 0.5f});
    EXPECT_NEAR(right.x, 100, 0.001f);
    EXPECT_NEAR(right.y, 90, 0.001f);
}

TEST_F(DrawingTest, TargetsCanBeReadAndDrawn) {
    Add(Square(4, {255, 0, 0, 128}), {0, 0}).Object().SetLayer(1);
    auto target = RenderTarget::Take(16, 8);
    Camera& offScreen = AddCamera();
    // While disabled it takes no part in the app's frames and draws only when Draw is called.
    offScreen.SetEnabled(false);
    offScreen.SetLayers(LayerMask::Only(1));
    offScreen.SetSize(4);
    offScreen.SetTarget(target);
    offScreen.Draw();
    // The colour comes back at full strength with its alpha, not multiplied by it.
    EXPECT_THAT(At(target->Read(), {0, 0}), Looks(Color32{255, 0, 0, 128}));
    EXPECT_THAT(At(target->Read(), {3, 0}), Looks(Nothing));

    Painter painter;
    Vertex* corners = painter.Quads(1, nullptr);
    // The view is the unit square, so this covers the left half of the target, its columns 0 to 7.
    for (const Vec2& corner : {Vec2(0, 0), Vec2(0, 1), Vec2(0.5f, 1), Vec2(0.5f, 0)}) *corners++ = {corner, {}, Green};
    target->Draw(painter, View::Of({{0, 0}, {1, 1}}));
    EXPECT_THAT(At(target->Read(), {-1, 0}), Looks(Green));
    EXPECT_THAT(At(target->Read(), {1, 0}), Looks(Color32{255, 0, 0, 128})) << "keeps what is there";

    camera_->SetLayers(LayerMask::Only(0));
    Add(Sprite(target), {-10, 0});
    const Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {-11, 0}), Looks(Green));
    EXPECT_THAT(At(drawn, {-9, 0}), Looks(DarkRed));

    // The memory is reused, but cleared.
    offScreen.SetTarget(nullptr);
    target = RenderTarget::Take(16, 8);
    EXPECT_THAT(At(target->Read(), {-1, 0}), Looks(Nothing));
}

TEST_F(DrawingTest, ShadersReadValues) {
    art_.Write("shaders/test.glsl", R"(
        uniform float _Red;
        uniform vec4 _Greens[3];
        uniform sampler2D _Blue;
        vec4 Shade(vec4 color) { return vec4(_Red, _Greens[1].y + _Greens[2].y, texture(_Blue, uv).b, 1.0); })");
    const auto material = Material::Create("test");
    material->Set("_Red", 1.0f);
    // One element less than the shader declares. The missing one counts as zero, so green is 1 +
    // 0.
    material->Set("_Greens", std::vector<Vec4>(2, Vec4(0, 1, 0, 0)));
    material->Set("_Blue", Texture::Create(Picture(1, 1, Green)));
    const auto other = Material::Create("test");
    Add(Square(4), {-10, 0}).SetMaterial(material);
    Add(Square(4), {10, 0}).SetMaterial(other);
    Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {-10, 0}), Looks(Color32{255, 255, 0, 255}));
    EXPECT_THAT(At(drawn, {10, 0}), Looks(Blue)) << "zeros, and a white texture";

    // Both materials use this shader, but a shared value only counts for a material that hasn't
    // set its own. For the other one, green becomes 0.5 + 0.5 = 1.
    other->GetShader()->shared.Set("_Red", 0.0f);
    other->GetShader()->shared.Set("_Greens", std::vector<Vec4>(3, Vec4(0.5f)));
    drawn = Drawn();
    EXPECT_THAT(At(drawn, {-10, 0}), Looks(Color32{255, 255, 0, 255})) << "its own values come first";
    EXPECT_THAT(At(drawn, {10, 0}), Looks(Color32{0, 255, 255, 255}));
}

TEST_F(DrawingTest, TheGamesShadersWork) {
    const auto shaded = [&](const char* shader, const Vec2& position, const Color& color) {
        Add(Square(4), position, color).SetMaterial(Material::Create(shader));
    };
    // Fills the screen, so that each shader is blended with red.
    Add(Square(40, Red), {0, 0}).SetSortingOrder(-1);
    shaded("additive", {-10, 0}, {0, 1, 0, 1});
    shaded("grey", {0, 0}, {1, 1, 1, 0.5f});
    const auto shadow = Material::Create("shadow");
    // The two shadows cover 8 to 11 and 10 to 13. Where they overlap, ordinary blending would
    // darken red twice, to 64 instead of 128.
    Add(Square(4), {10, 0}, {0, 0, 0, 0.5f}).SetMaterial(shadow);
    Add(Square(4), {12, 0}, {0, 0, 0, 0.5f}).SetMaterial(shadow);
    const Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {-10, 0}), Looks(Color32{255, 255, 0, 255}));
    EXPECT_THAT(At(drawn, {0, 0}), Looks(Color32{255, 128, 128, 255}));
    for (float x : {8, 10, 11, 13}) EXPECT_THAT(At(drawn, {x, 0}), Looks(DarkRed)) << "never darkened twice, at " << x;

    // Static because the writer below captures nothing and couldn't use a local variable
    // otherwise.
    static std::string faults;
    const auto before =
        Log::SetWriter([](LogLevel level, std::string_view text) { faults += level == LogLevel::Error ? text : ""; });
    // Draws with every shader in the folder and expects no error in the log. A failure shows the
    // collected messages.
    for (const std::filesystem::path path : Assets::Paths("shaders")) {
        if (path.extension() == ".glsl") shaded(path.stem().c_str(), {0, 0}, {});
    }
    Drawn();
    Log::SetWriter(before);
    EXPECT_EQ(faults, "");
}

struct Hole : TreeGroup {
    void Draw(Painter& painter) override {
        // The clip has to be removed after the group, or it would also cut what is drawn later.
        painter.PushClip({{0, -5}, {10, 5}});
        TreeGroup::Draw(painter);
        painter.PopClip();
    }
};

TEST_F(DrawingTest, ClipsAtARectangle) {
    // The square is a child of the hole, so the group draws it while the clip is set.
    Add(Square(20, Red), {0, 0}, {}, &SceneObject::Create().Add<Hole>().Object());
    const Picture drawn = Drawn();
    EXPECT_THAT(At(drawn, {0, 4}), Looks(Red));
    EXPECT_THAT(At(drawn, {-1, 4}), Looks(Black));
    // The clip includes its lower and left edge, but not the upper one: row 4 is drawn and row 5
    // isn't.
    EXPECT_THAT(At(drawn, {0, 5}), Looks(Black));
}

}  // namespace
}  // namespace Engine
