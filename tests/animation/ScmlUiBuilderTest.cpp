/*
 * Builds scene objects from a small SCML animation kept in a string, steps the app and reads the
 * objects back. The fixture writes the animation and an atlas to a temporary folder and loads them
 * as data, which the tests hand to the builder for sprites in the world or images in the UI. What
 * a test changes through the animator reaches the objects with the next Step.
 */
#include "animation/scml/ScmlUiBuilder.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/TemporaryFolder.h"

namespace SpriteAnimIntegration {
namespace {

using Engine::SceneObject;
using Engine::Vec2;

// At first two sprites, a point and a box, and an event; after half a second only one sprite.
constexpr const char* Knight = R"(
    <any scml_version="1.0">
      <tag_list><i id="0" name="armed"/></tag_list>
      <folder id="0"><file id="0" name="a.png" width="20" height="20" pivot_x="0.5" pivot_y="0.5"/></folder>
      <entity name="knight"><obj_info name="shield" type="box" w="40" h="20"/>
        <animation name="stand" length="1000">
          <mainline>
            <key><object_ref timeline="0" key="0"/><object_ref timeline="1" key="0"/><object_ref timeline="2" key="0"/>
                 <object_ref timeline="3" key="0"/></key>
            <key time="500"><object_ref timeline="0" key="0"/></key>
          </mainline>
          <timeline><key><object folder="0" file="0" x="500" y="500"/></key></timeline>
          <timeline><key><object folder="0" file="0" a="0.5"/></key></timeline>
          <timeline name="tip" object_type="point"><key><object x="150" y="-50"/></key></timeline>
          <timeline name="shield" object_type="box"><key><object/></key></timeline>
          <eventline name="turn"><key time="300"/></eventline>
          <meta><tagline><key><tag t="0"/></key><key time="500"/></tagline></meta>
        </animation>
      </entity>
    </any>)";

class ScmlUiBuilderTest : public testing::Test {
protected:
    // The members exist before this body runs, so app already knows the folder; Find has to come
    // after both writes.
    ScmlUiBuilderTest() {
        content.Write("knight.scml", Knight);
        content.Write("knight.txt", "page knight.texture 20 20\na 0 0 20 20 20 20 0 0 0.5 0.5 2 0 0 0 0\n");
        data = Engine::Assets::Find<ScmlData>("knight.scml/knight");
    }

    static float AlphaOf(const SceneObject& root, const char* sprite) {
        return root.Part<Engine::SpriteRenderer>(sprite).GetColor().a;
    }

    Engine::TemporaryFolder content;
    // Takes its path from content, which therefore has to be declared first.
    Engine::App app{{.contentFolder = content.Path()}};
    std::shared_ptr<const ScmlData> data;
};

TEST_F(ScmlUiBuilderTest, ShowsEachPartWithASceneObject) {
    ScmlBehaviour& knight = ScmlUiBuilder::CreateScmlObject(data, "knight", 100);
    const SceneObject& root = knight.Object();
    knight.SetSortingOrder(10);
    app.Step(0.1f);
    EXPECT_EQ(root.Tag(), "armed");
    // The 100 given above divides SCML lengths: 500 becomes 5, the tip's 150 becomes 1.5, and the
    // box of 40 by 20 becomes 0.4 by 0.2 with its centre half of that from its origin.
    EXPECT_EQ(root.Find("Sprites/Pivot 0")->LocalPosition(), Engine::Vec3(5, 5, 0));
    EXPECT_EQ(root.Part<Engine::SpriteRenderer>("Sprites/Pivot 1/Sprite 1").SortingOrder(), 11);
    EXPECT_EQ(root.Find("Metadata/Points/tip")->LocalPosition(), Engine::Vec3(1.5f, -0.5f, 0));
    const SceneObject& shield = *root.Find("Metadata/Boxes/Pivot 0/shield");
    EXPECT_EQ(shield.Require<CollisionBox>().Size(), Vec2(0.4f, 0.2f));
    EXPECT_EQ(shield.LocalPosition(), Engine::Vec3(0.2f, 0.1f, 0));
    EXPECT_EQ(knight.Animator()->GetBounds().max, Vec2(10, 10));

    std::string events;
    knight.Animator()->EventTriggered.Add([&](const std::string& name) { events += name; });
    // Goes on from 0.1 to about 0.6 seconds, past the event at 300 and the key at 500. That key
    // refers only to timeline 0 and the tag line is empty from there, so the other parts and the
    // tag go.
    for (int i = 0; i < 5; ++i) app.Step(0.1f);
    EXPECT_EQ(events, "turn");
    EXPECT_FALSE(root.Find("Sprites/Pivot 1")->IsActive());
    EXPECT_FALSE(root.Part<Engine::SpriteRenderer>("Sprites/Pivot 1/Sprite 1").GetSprite());
    EXPECT_FALSE(shield.IsActive());
    EXPECT_EQ(root.Tag(), "");
    EXPECT_EQ(knight.Animator()->GetBounds().min, Vec2(0, 0));
}

TEST_F(ScmlUiBuilderTest, AlphaIsMultipliedWithThatOfTheAnimation) {
    ScmlBehaviour& knight = ScmlUiBuilder::CreateScmlObject(data, "knight", 100);
    knight.Animator()->SetAlpha(0.5f);
    // Still the sprite's own alpha. After the step it is multiplied, 0.5 * 0.5 = 0.25, which a
    // float holds exactly.
    EXPECT_EQ(AlphaOf(knight.Object(), "Sprites/Pivot 1/Sprite 1"), 0.5f);
    app.Step(0.1f);
    EXPECT_EQ(AlphaOf(knight.Object(), "Sprites/Pivot 0/Sprite 0"), 0.5f);
    EXPECT_EQ(AlphaOf(knight.Object(), "Sprites/Pivot 1/Sprite 1"), 0.25f);
}

TEST_F(ScmlUiBuilderTest, UsesImagesInTheUi) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Engine::Canvas>();
    ScmlUiBehaviour& knight = ScmlUiBuilder::CreateScmlUiObject(data, "knight", 2);
    knight.Object().SetParent(&canvas, Engine::Keep::Local);
    const SceneObject& image = *knight.Object().Find("Sprites/Pivot 0/Sprite 0");
    EXPECT_EQ(image.GetRectTransform().Size(), Vec2(20, 20));
    // Creating the object already applies the first pose, as nothing has been stepped yet. 500 is
    // divided by 2, while the rectangle above keeps the picture's full 20 by 20.
    EXPECT_EQ(Vec2(image.Position()), Vec2(250, 250));
    knight.Animator()->SetSprite(0, 0, {});
    app.Step(0.1f);
    EXPECT_EQ(image.GetRectTransform().Size(), Vec2(0, 0)) << "a white box";
    EXPECT_THROW(ScmlUiBuilder::CreateScmlUiObject(data, "squire", 2), std::invalid_argument);
}

}  // namespace
}  // namespace SpriteAnimIntegration
