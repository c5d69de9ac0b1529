/*
 * Builds levels from short text rows and checks the scene objects, the drawn pixels and the shader
 * values that come out. The fixture writes a tiny set of sprites, shaders and templates into a
 * temporary folder that serves as the app's content. Build() parses the rows, renders the level
 * into one scene that is kept between calls, and returns the tags of its nodes. Tests without a
 * window look at the objects, while those of DrawnLevelTest open an offscreen window and compare
 * screenshots. Files a test wants to replace must be written before its first Build(), which loads
 * them.
 */
#include "levels/scene/LevelBuilder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <optional>

#include "config/LibBackgroundTextureData.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/draw/Camera.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/Assets.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/SpriteObjectsData.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/NightLighting.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

// The sheet "art" has the sprites "tree" and "box", both of 8 x 8 pixels.
class LevelBuilderTest : public testing::Test {
protected:
    LevelBuilderTest() {
        // The tree throws a shadow and the box doesn't, which the tests use to count shadows.
        content.Write("sheet/objects.txt", "tree.png 0 0 shadow box.png 0 0");
        content.Write("scml/objects.txt", "");
        content.Write("spell/objects.txt", "");
        // Objects and the first background are plain red and the second background plain blue, so
        // a single pixel tells what was drawn there.
        content.Write("art.texture", Engine::TextureFile::Write(Engine::Picture(8, 8, {255, 0, 0, 255})));
        content.Write("blue.texture", Engine::TextureFile::Write(Engine::Picture(8, 8, {0, 0, 255, 255})));
        // The tree's pivot is at the middle of its lower edge and the box's at its centre. A tree
        // placed at height 40 therefore stands above that height.
        content.Write(
            "art.txt",
            "page art.texture 8 8\nbox 0 0 8 8 8 8 0 0 0.5 0.5 1 0 0 0 0\ntree 0 0 8 8 8 8 0 0 0.5 0 1 0 0 0 0\n");
        for (const char* shader : {"night", "lightmap", "tone"}) {
            // These shaders pass the colour through. A test that wants to see one at work
            // overwrites its file with a shader that has a visible effect.
            content.Write(fmt::format("shaders/{}.glsl", shader), "vec4 Shade(vec4 color) { return color; }");
        }
        content.Write("light/battle_light2.texture", Engine::TextureFile::Write(Engine::Picture(8, 8, {})));
        content.Write("templates/Sprite.xml",
                      "<template><SortingGroup/><SpriteNode renderer='Sprite'/><node "
                      "name='Sprite'><SpriteRenderer/></node></template>");
        content.Write("templates/Shadow.xml", "<template><SpriteRenderer/><SpriteNode renderer='.'/></template>");
        content.Write("templates/Anim.xml",
                      "<template><SortingGroup/><AnimNode root='Root'/><node name='Root'/></template>");
        content.Write("templates/anims/fire.xml",
                      "<template><SpriteRenderer sprite='art/box'/><SpriteAnim/></template>");
        // The attributes refer to the templates, shaders and child nodes by name, so a name
        // changed here has to be changed there as well.
        content.Write("templates/Level.xml", R"(
            <template><LevelAssetContainer spriteNodePrefab="Sprite" shadowSpriteNodePrefab="Shadow" animNodePrefab="Anim" nightMaterial="night" lightMapMaterial="lightmap" toneMaterial="tone"/>
              <LevelLocationHolder background="Background" groundObjects="Ground" shadowsParent="Shadows" remainsParent="Remains"
                                   towerSlotsParent="TowerSlots" levelObjectsParent="Objects"/>
              <node name="Ground"><SortingGroup/></node><node name="Background"><SpriteRenderer sortingOrder="-9"/></node>
              <node name="Shadows"/><node name="Remains"/><node name="TowerSlots"/><node name="Objects"/>
            </template>)");
    }

    // Returns the tags of the level's nodes.
    std::vector<int> Build(const std::string& rows) {
        // The scene is created once and used again by later calls, so that a second Build() also
        // shows whether the first level was cleared away.
        if (!holder) {
            holder = &Instantiate(Engine::Template::Require("Level")).Require<LevelLocationHolder>();
            holder->Object().Require<LevelAssetContainer>().Init();
            spriteObjects.emplace();
        }
        level.emplace("level/test", LevelDifficulty::Normal);
        // Units are on layer 1. Items on lower layers without a tag of their own belong to the
        // ground, and those from layer 1 up are live objects.
        ParseRows(*level, "unit_z 1\nsheet art\nshadow 0 0 0\n" + rows);
        const auto& assets = holder->Object().Require<LevelAssetContainer>();
        // Made anew for each level, so the tags gathered below are those of this level alone.
        controller.emplace(*holder, assets, level->Night().activated);
        GameConfigs::LibBackgroundTextureData backgrounds;
        // Background cells pick a texture by its place in this list: 00 is the red "art" and 01 is
        // "blue".
        backgrounds.Load(ParseJson(R"({"BackgroundTextureData": [{"Path": "art"}, {"Path": "blue"}]})"));
        LevelBuilder(assets, *spriteObjects, backgrounds).RenderLevel(*level, *holder, *controller);
        std::vector<int> tags;
        // Subitems are visited too, following the item they belong to.
        controller->IterateStaticItemsUsing([&](const Node& node) { tags.push_back(node.tag); });
        return tags;
    }
    const Engine::ObjectList& Objects() const { return holder->LevelObjectsParent().Children(); }

    // The order of the members matters: the app takes the folder's path, so the folder has to
    // exist first. Members are destroyed in reverse order, so level and controller go before the
    // app.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path(), .artFolder = content.Path()}};
    // The scene owns the holder; this only points to it.
    LevelLocationHolder* holder = nullptr;
    std::optional<SpriteObjectsData> spriteObjects;
    std::optional<LevelData> level;
    std::optional<LevelController> controller;
};

TEST_F(LevelBuilderTest, WithoutAWindowCreatesOnlyWhatScriptsCanFind) {
    // Four of the ten rows become nodes. Tag 8 has no item before it, and tags 5 and 6 fall with
    // the missing sprite. The live tree has no tag on itself or a subitem, and tag 9 hangs on an
    // untagged ground item. What remains is the item with tag 3 and its subitem, and the untagged
    // live box, kept because its subitem has tag 4.
    EXPECT_THAT(Build("subitem sprite tree.png 1 2 0 0 8 0\n"
                      "item sprite tree.png 100 50 1 0 0 0\n"
                      "item sprite tree.png 100 50 0 0 3 0\nsubitem sprite box.png 1 2 7 0 0 0\n"
                      "item sprite missing.png 0 0 1 0 5 0\nsubitem sprite box.png 0 0 1 0 6 0\n"
                      "item sprite box.png 0 0 0 0 0 0\nsubitem sprite box.png 0 0 0 0 9 0\n"
                      "item sprite box.png 100 50 1 0 0 0\nsubitem sprite box.png 0 0 0 0 4 0"),
                ElementsAre(3, 0, 0, 4));
    ASSERT_EQ(Objects().size(), 2);
    // An item's order is (layer + 1) * 1024 - y. Layer 0 at height 50 gives 974 and layer 1 gives
    // 1998, so within a layer the higher items lie behind the lower ones.
    EXPECT_EQ(Objects()[0]->Require<Node>().SortingOrder(), 1024 - 50);
    EXPECT_EQ(Objects()[1]->Require<Node>().SortingOrder(), 2 * 1024 - 50);
    // Index 0 is the item itself. Its subitem is ordered within it and takes the plain layer
    // number.
    EXPECT_EQ(Objects()[0]->GetAllInChildren<Node>()[1]->SortingOrder(), 7);
    // One shadow for the tagged tree; the box has none.
    EXPECT_EQ(holder->ShadowsParent().Children().size(), 1);

    EXPECT_THAT(Build("item sprite box.png 0 0 1 0 2 0"), ElementsAre(2));
    EXPECT_EQ(Objects().size(), 1) << "the first level is gone";
    EXPECT_TRUE(holder->ShadowsParent().Children().empty());
}

TEST_F(LevelBuilderTest, DarkensObjectsAtNightExceptThoseThatGlow) {
    // Replaces the fixture's list before it is read. The box now glows and the tree has lost its
    // shadow.
    content.Write("sheet/objects.txt", "box.png 0 0 glow");
    // Without a window, items that have no tag would not be created, so each one gets a tag here.
    Build(
        "night\nitem sprite tree.png 0 0 0 0 1 0\nitem sprite box.png 0 0 0 0 2 0\nitem anim fire 0 0 0 0 3 0\n"
        "item sprite tree.png 0 0 0 0 4 0\nsubitem anim fire 0 0 1 0 5 0");
    std::vector<bool> dark;
    for (const auto& object : Objects()) {
        const auto& night = holder->Object().Require<LevelAssetContainer>().NightMaterial();
        // Finds the first renderer in the object, which for the last item is the tree's and not
        // that of the flame on it.
        dark.push_back(object->GetInChildren<Engine::SpriteRenderer>()->GetMaterial() == night);
    }
    EXPECT_THAT(dark, ElementsAre(true, false, true, true));
    // The same animation is dark as an item of its own, the third object, but keeps its default
    // material as a subitem.
    const auto* flame = Objects()[3]->GetInChildren<Brimwick::SpriteAnim>();
    EXPECT_EQ(flame->Renderer().GetMaterial(), nullptr) << "the flame of a lamp stays bright";
}

TEST_F(LevelBuilderTest, DestroysFrameAnimationsThatHavePlayed) {
    Build("item anim fire 0 0 0 0 1 0\nitem anim fire 0 0 0 0 2 0\nitem anim missing 0 0 0 0 3 0");
    ASSERT_EQ(Objects().size(), 3);
    // Sets the first animation to play once. The other two stay as the level made them.
    Objects()[0]->Require<AnimNode>().Init("fire", 1);
    for (const auto& object : Objects()) {
        for (auto* anim : object->GetAllInChildren<Brimwick::SpriteAnim>()) {
            // Reports the end of the animation directly instead of waiting for its frames. Three
            // ends are more than the one play allowed to the first, and the looping one has to
            // survive them.
            for (int i = 0; i < 3; ++i) anim->HandleAnimationEnd();
        }
    }
    // The object disappears during the step, not at the call above. The object of the missing
    // animation stays too, hence 2.
    app.Step(0.01f);
    EXPECT_EQ(Objects().size(), 2) << "those of levels play for ever";
}

// Draws levels at scale 8: the battlefield has 128 x 96 units, as many as the window has pixels.
class DrawnLevelTest : public LevelBuilderTest {
protected:
    struct Point {
        const char* what;
        int x, y;
        Engine::Color32 color;
    };
    static constexpr Engine::Color32 Red{255, 0, 0, 255}, Blue{0, 0, 255, 255};

    void SetUp() override {
        // Has to be set before the window is opened, as SDL picks its video driver then. The last
        // argument replaces a value that is already set.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        try {
            window.emplace(Engine::Window::Options{.width = 128, .height = 96});
        } catch (const std::exception& error) {
            // Skipping in SetUp() also skips the test's body, so the tests may use the window
            // without checking for it.
            GTEST_SKIP() << "NOTHING IS TESTED THAT DRAWS: " << error.what();
        }
        // The size is half the height of the view: 768 world units on 96 pixels make 8 per pixel,
        // so at scale 8 one level unit is one pixel.
        Engine::SceneObject::Create("camera").Add<Engine::Camera>().SetSize(384);
    }
    void ExpectColors(std::initializer_list<Point> points) {
        // The step draws the frame that the screenshot then reads. Heights count upwards from the
        // lower edge, as in the level rows.
        app.Step(0.01f);
        const Engine::Picture drawn = window->TakeScreenshot();
        for (const Point& point : points) EXPECT_EQ(drawn.At(point.x, point.y), point.color) << point.what;
    }

    std::optional<Engine::Window> window;
};

TEST_F(DrawnLevelTest, HasOnePictureForAllOfTheGround) {
    // Two cells of 64 units, red on the left and blue on the right. Both trees stand on the blue
    // half, where red can come only from them. The first, on layer 0, is painted into the ground
    // and leaves no object; the second, on layer 1, is live.
    Build("scale 8\nbackground 2 1 0001\nitem sprite tree.png 100 40 0 0 0 0\nitem sprite tree.png 80 40 1 0 0 0");
    EXPECT_TRUE(holder->GroundObjects().Object().Children().empty());
    EXPECT_EQ(Objects().size(), 1);
    ExpectColors({{"the first cell", 10, 10, Red},
                  {"the second cell", 120, 90, Blue},
                  {"the tree on the ground", 100, 46, Red},
                  {"a live tree", 80, 46, Red},
                  {"below the tree's pivot", 100, 30, Blue}});
}

TEST_F(DrawnLevelTest, FillsTilemaps) {
    content.Write("tileset/pond.txt", "plist pond.png water\nbank 1");
    content.Write("pond.texture", Engine::TextureFile::Write(Engine::Picture(32, 24, {0, 0, 255, 255})));
    content.Write(
        "pond.txt",
        "page pond.texture 32 24\nbank 0 0 32 24 32 24 0 0 0 1 1 0 0 0 0\nwater 0 0 8 8 8 8 0 0 0.5 0.5 1 0 0 0 0\n");
    // The cells are 32 x 24 units. The banks are in columns 0 and 3 of row 1, the second one
    // mirrored, so water has to fill columns 1 and 2 between heights 24 and 48. The box on layer 0
    // checks that later ground items cover the tilemap.
    Build(
        "scale 8\nbackground 1 1 00\nitem tilemap 0 0 0 tileset/pond 1 2 0 0 1 0 0 3 1 1\nitem sprite box.png 64 36 0 "
        "0 0 0");
    ExpectColors({{"the left bank", 2, 26, Blue},
                  {"the right bank", 125, 46, Blue},
                  {"water between them", 40, 36, Blue},
                  {"on the water", 64, 36, Red},
                  {"above", 64, 50, Red},
                  {"below", 64, 22, Red}});
}

TEST_F(DrawnLevelTest, ShowsNoSeamsInTilemaps) {
    content.Write("tileset/pond.txt", "plist pond.png water\nbank 2");
    // A bank with two pixels per unit, and water with transparent pixels around it, as in a sheet.
    Engine::Picture sheet(128, 96, {0, 0, 0, 0});
    for (int y = 0; y < 96; ++y) {
        for (int x = 0; x < 128; ++x) {
            // The water sits in the middle of a transparent area, so reading even slightly past
            // its border would let the red ground through.
            const bool isWater = x >= 90 && x < 98 && y >= 40 && y < 48;
            if (x < 64 || isWater) sheet.At(x, y) = Blue;
        }
    }
    content.Write("pond.texture", Engine::TextureFile::Write(sheet));
    content.Write("pond.txt",
                  "page pond.texture 128 96\nbank 0 0 64 96 64 96 0 0 0 1 2 0 0 0 0\nwater 90 40 8 8 8 8 0 0 0.5 0.5 1 "
                  "0 0 0 0\n");
    // At 8 a cell is exactly 32 pixels wide. At 6.7 it is 26.8, so the borders of the tiles fall
    // between pixels, where gaps would appear first.
    for (const char* scale : {"8", "6.7"}) {
        Build(std::string("scale ") + scale +
              "\nbackground 1 1 00\nitem tilemap 0 0 0 tileset/pond 1 2 0 0 1 0 0 3 1 1");
        app.Step(0.01f);
        const Engine::Picture drawn = window->TakeScreenshot();
        int seams = 0;
        // The range lies inside the tilemap at both scales: at 6.7 the level is just 128 * 6.7 / 8
        // = 107.2 pixels wide. It spans banks and water and both rows of cells.
        for (int y = 26; y < 59; ++y) {
            for (int x = 2; x < 105; ++x) seams += drawn.At(x, y) != Blue;
        }
        EXPECT_EQ(seams, 0) << "pixels where the ground shows through at scale " << scale;
    }
}

TEST_F(DrawnLevelTest, LightsTheGroundWhereTheLampsAre) {
    // A plain white light without fall-off, so the lit area is a square with sharp edges.
    content.Write("light/battle_light2.texture",
                  Engine::TextureFile::Write(Engine::Picture(8, 8, {255, 255, 255, 255})));
    // Draws the light map itself instead of the lit ground, which makes its values readable as
    // grey.
    content.Write("shaders/lightmap.glsl",
                  "uniform sampler2D _LightmapTex;\n"
                  "vec4 Shade(vec4 color) { return vec4(texture(_LightmapTex, uv).rrr, 1.0); }");
    Build("scale 8\nbackground 1 1 00\nnight 0.2\nitem light 32 24 0 0 0 0 8 1");
    NightLighting lighting(*level, *holder, holder->Object().Require<LevelAssetContainer>());
    // 51 is the ambient light of 0.2 times 255.
    constexpr Engine::Color32 White{255, 255, 255, 255}, Dark{51, 51, 51, 255};
    // With a radius of 8 the light covers x 24 to 40 and y 16 to 32: 38, 18 is inside and 43, 24
    // outside. The point mirrored through the centre, 128 - 32 and 96 - 24, would be white if the
    // light map were upside down and reversed.
    ExpectColors({{"the lamp", 32, 24, White},
                  {"the edge of its light", 38, 18, White},
                  {"beside it", 43, 24, Dark},
                  {"its mirror image", 96, 72, Dark}});
    lighting.SetAmbientLight(1);
    lighting.Update(0);
    // The shader above would give white at full ambient light. Red means that the ground is no
    // longer drawn with it.
    ExpectColors({{"the ground by day", 96, 72, Red}});
}

TEST_F(DrawnLevelTest, TintsItemsUpToALayer) {
    // Ignores the sprite's own colour, so a tinted item shows the pure tone.
    content.Write("shaders/tone.glsl", "uniform vec4 _RGBV;\nvec4 Shade(vec4 color) { return vec4(_RGBV.rgb, 1.0); }");
    // The tone is blue and reaches up to layer -2, that layer included. The item on -1 keeps its
    // red.
    Build(
        "scale 8\nbackground 1 1 00\ntone 0 0 1 0.5 -2 0\n"
        "item sprite tree.png 30 40 -2 0 0 0\nitem sprite tree.png 100 40 -1 0 0 0");
    ExpectColors({{"a tinted item", 30, 44, Blue}, {"an item above the layer", 100, 44, Red}});
}

TEST_F(LevelBuilderTest, LightsTheObjectsOfNightLevels) {
    // The first light shares tag 7 with the tree, which makes the tree its lamp. The second has an
    // intensity of 0: it takes a place in the shader's array without being lit.
    Build(
        "scale 2\nnight 0.25\nitem light 100 50 0 0 7 0 30 0.8\nitem light 0 0 0 0 0 0 30 0\n"
        "item sprite tree.png 100 50 0 0 7 0");
    const Engine::ShaderValues& values = Engine::Assets::Require<Engine::Shader>("night")->shared;
    const auto ambient = [&] { return std::get<float>(*values.Find("_Ambient")); };
    const auto lights = [&] {
        std::vector<Engine::Vec4> lit = std::get<std::vector<Engine::Vec4>>(*values.Find("_DynamicLights"));
        EXPECT_EQ(lit.size(), 32) << "the size of the shader's array";
        // Unused places and dark lights both have an intensity of 0 in z, and what is left is what
        // can be seen.
        std::erase_if(lit, [](const Engine::Vec4& light) { return light.z == 0; });
        return lit;
    };
    // Optional, so that the test can destroy it early and look at what it leaves in the shader.
    std::optional<NightLighting> lighting;
    lighting.emplace(*level, *holder, holder->Object().Require<LevelAssetContainer>());
    EXPECT_EQ(ambient(), 0.25f);
    // Level positions count from the lower left corner at -512, -384 and are multiplied by the
    // scale of 2: 100, 50 becomes 200, 100 from there, and the radius of 30 becomes 60.
    const Engine::Vec4 lamp(-512 + 200, -384 + 100, 0.8f, 60);
    EXPECT_THAT(lights(), ElementsAre(lamp));

    const FlareSetup setup{.timeConstant = 1, .intensity = 1, .radius = 10};
    // Of the 40 flares 30 find room beside the lamp and the dark light, which makes 31 lit ones.
    for (int i = 0; i < 40; ++i) lighting->AddFlare(std::make_shared<FlareData>(setup, Engine::Vec2(5, 6)));
    for (int i = 0; i < 3; ++i) lighting->Update(0.1f);
    EXPECT_EQ(lights().size(), 31) << "there is no room for more than 32, one of which is dark";
    // The lamp stays first and the dark light is filtered out, so index 1 is the first flare.
    // After 0.3 seconds its intensity has fallen to 0.75.
    EXPECT_EQ(Engine::Vec3(lights()[1]), Engine::Vec3(5, 6, 0.75f));
    // Brings the total to 1.5 seconds, by which time flares with a time constant of 1 have ended.
    for (int i = 0; i < 12; ++i) lighting->Update(0.1f);
    EXPECT_THAT(lights(), ElementsAre(lamp)) << "the flares are over";

    for (const bool isShown : {false, true}) {
        // The search includes inactive objects, as otherwise the second round couldn't find the
        // lamp that the first one hid.
        holder->LevelObjectsParent().GetInChildren<Node>(Engine::Search::All)->Object().SetActive(isShown);
        // An update of no time still writes the lights again, without ageing anything.
        lighting->Update(0);
        EXPECT_EQ(lights().size(), isShown) << "a light goes out with its lamp";
    }

    lighting->SetAmbientLight(0.5f);
    lighting->Update(0);
    EXPECT_EQ(ambient(), 0.5f);
    // The values are shared by whatever uses the shader, so the destructor has to set the ambient
    // light back to full.
    lighting.reset();
    EXPECT_EQ(ambient(), 1) << "other scenes aren't dark";
}

}  // namespace
}  // namespace Qarn
