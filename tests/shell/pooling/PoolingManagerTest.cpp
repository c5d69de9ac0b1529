/*
 * Takes objects from PoolingManager, recycles them and takes them again, mostly comparing
 * addresses to tell a reused object from a new one. The fixture instantiates a manager from a
 * template whose Unused node holds the objects waiting in the default pool, while some tests pass
 * a Pool with a parent of its own. Misuse is reported to the log instead of being thrown, so tests
 * also compare the captured text. The manager begins to create objects in advance only after some
 * frames, so tests that run few or no frames start with empty pools.
 */
#include "shell/pooling/PoolingManager.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/App.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using Engine::SceneObject;
using Engine::Vec2;
using Engine::Vec3;

// Counts its resets, so a test can see how often an object went through the pool.
struct PooledFace : PoolableObject {
    void ResetToPool() override {
        PoolableObject::ResetToPool();
        ++resets;
    }
    int resets = 0;
};
ENGINE_COMPONENT(PooledFace);

class PoolingManagerTest : public testing::Test {
protected:
    PoolingManagerTest() {
        content_.Write("templates/Card.xml",
                       R"(<template rect="top left 100 80" rotation="10"><PooledFace/></template>)");
        content_.Write("templates/Flash.xml", R"(<template position="1 2" scale="3"><PooledFace/></template>)");
        // Asks for three objects in all: two cards, none for the entry with amount 0, and one
        // flash.
        content_.Write("templates/Pools.xml", R"(
            <template>
              <PoolingManager unusedObjectsRoot="Unused">
                <objectPoolPrewarmConfig template="Card" amount="2"/>
                <objectPoolPrewarmConfig template="Card" amount="0"/>
                <objectPoolPrewarmConfig template="Flash" amount="1"/>
              </PoolingManager>
              <node name="Unused"/>
            </template>)");
        card = Load("Card");
        flash = Load("Flash");
        // Comes last, since the Pools template refers to Card and Flash, whose files must exist by
        // then.
        unused = Instantiate(Engine::Template::Require("Pools")).Find("Unused");
    }

    static Engine::TemplateOf<PooledFace> Load(const char* path) {
        return Engine::TemplateOf<PooledFace>(Engine::Template::Require(path));
    }

    Engine::CapturedLog log;
    // Declared before the app, which gets its path, so the folder also outlives the app.
    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    Engine::TemplateOf<PooledFace> card, flash;
    SceneObject* unused;
    SceneObject& screen = SceneObject::Create("screen");
};

TEST_F(PoolingManagerTest, CreatesOneObjectInEachFrameInAdvance) {
    std::string counts;
    for (int frame = 1; frame <= 20; ++frame) {
        app.Step(0.02f);
        // Adds one digit for each frame, so the position in the string is the number of the frame.
        counts += std::to_string(unused->Children().size());
    }
    // Nothing is created in the first 15 frames, which last 0.3 seconds. Frames 16 to 18 then add
    // one object each, which spreads the cost, and the count stays at 3.
    EXPECT_EQ(counts, "00000000000000012333");
    // The entries are served in their order: the two cards come first, then the flash.
    EXPECT_EQ(unused->Children()[1]->Require<PooledFace>().UsedTemplate(), card);
    const SceneObject* prewarmed = unused->Children()[2].get();
    EXPECT_EQ(&PoolingManager::GetPooledObject(flash).Object(), prewarmed);
}

TEST_F(PoolingManagerTest, ResetsReusedObjectsToTheirTemplate) {
    // No frame has run, so the pool is empty and this object is new. Its template has no rect, but
    // the next line adds one, which the object still has when it is reused.
    PooledFace& bolt = PoolingManager::GetPooledObject(flash, &screen);
    bolt.Object().EnsureRectTransform().SetSize({9, 9});  // as a layout does
    bolt.Object().SetLocalPosition({9, 9, 9});
    bolt.Object().SetLocalScale(Vec3(9));
    PooledFace& face = PoolingManager::GetPooledObject(card, &screen);
    // Changes the values that a card takes from its template, so that one left over from the last
    // use would show up below.
    face.Object().SetLocalRotation(Engine::RotationFromDegrees(90));
    face.Object().GetRectTransform().SetPivot({0, 0});
    face.Object().GetRectTransform().SetAnchors({0, 0}, {1, 1});
    face.Object().GetRectTransform().SetOffsets({9, 9}, {9, 9});

    // The default pool deactivates what it gets and moves it under Unused.
    for (PooledFace* used : {&bolt, &face}) {
        PoolingManager::RecycleObject(used);
        EXPECT_FALSE(used->Object().IsActive());
        EXPECT_EQ(used->Object().Parent(), unused);
    }
    // These are assertions because the checks below make sense only if the same two objects come
    // back.
    ASSERT_EQ(&PoolingManager::GetPooledObject(flash, &screen), &bolt);
    ASSERT_EQ(&PoolingManager::GetPooledObject(card, &screen), &face);
    // The only waiting card was handed out just now, so another one has to be created.
    EXPECT_NE(&PoolingManager::GetPooledObject(card, &screen), &face);

    EXPECT_TRUE(bolt.Object().IsActive());
    EXPECT_EQ(bolt.Object().Parent(), &screen);
    EXPECT_EQ(bolt.Object().LocalPosition(), Vec3(1, 2, 0));
    EXPECT_EQ(bolt.Object().LocalScale(), Vec3(3));
    // The rect added above isn't removed but set back to a size of zero.
    EXPECT_EQ(bolt.Object().GetRectTransform().SizeDelta(), Vec2(0));
    EXPECT_NEAR(Engine::DegreesOf(face.Object().LocalRotation()), 10, 0.001f);
    const Engine::RectTransform& rect = face.Object().GetRectTransform();
    EXPECT_EQ(rect.AnchorMin(), Vec2(0, 1));
    EXPECT_EQ(rect.AnchorMax(), Vec2(0, 1));
    EXPECT_EQ(rect.Size(), Vec2(100, 80));
    // With the pivot back in the middle, the centre of a 100 by 80 card in the top left corner
    // lies 50 to the right and 40 down. With the pivot left at (0, 0) this would be (0, -80).
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(50, -40));
}

TEST_F(PoolingManagerTest, ResetPoolMovesObjectsToTheDefaultPool) {
    int added = 0;
    // With false the pool leaves its objects active, and the callback runs when an object is
    // added.
    PoolingManager::Pool pool(screen, false, [&](PoolableObject&) { ++added; });
    PooledFace& face = PoolingManager::GetPooledObject(card);
    PoolingManager::RecycleObject(&face, &pool);
    EXPECT_TRUE(face.Object().IsActive());
    EXPECT_EQ(face.Object().Parent(), &screen);
    EXPECT_EQ(added, 1);
    // The face waits in the other pool, where a request to the default pool must not find it.
    EXPECT_NE(&PoolingManager::GetPooledObject(card), &face);

    PoolingManager::ResetPool(pool);
    EXPECT_EQ(face.Object().Parent(), unused);
    // One RecycleObject and one ResetPool have passed, and the face was reset for both.
    EXPECT_EQ(face.resets, 2);
    // The given pool is empty by now, so the request falls back to the default pool, where the
    // face waits.
    EXPECT_EQ(&PoolingManager::GetPooledObject(card, &screen, &pool), &face);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(PoolingManagerTest, ReportsMisuse) {
    PooledFace& face = PoolingManager::GetPooledObject(card);
    face.Object().SetName("face");
    PoolingManager::Pool pool(screen, true);
    PoolingManager::RecycleObject(&face, &pool);
    // The second call must change nothing but the log. If the face entered the default pool too,
    // two callers could get the same object, which the two requests below would reveal.
    PoolingManager::RecycleObject(&face);
    EXPECT_EQ(log.Take(), "'face': This object has already been pooled.\n");
    EXPECT_EQ(&PoolingManager::GetPooledObject(card, nullptr, &pool), &face);
    EXPECT_NE(&PoolingManager::GetPooledObject(card), &face);

    PoolingManager::RecycleObject(nullptr);
    EXPECT_EQ(log.Take(), "Trying to destroy pooled null object.\n");
    // This object was added by hand and doesn't come from a template, so the pool has no place for
    // it.
    PoolingManager::RecycleObject(&SceneObject::Create().Add<PooledFace>());
    EXPECT_EQ(log.Take(),
              "Trying to recycle non pooled object.\n"
              "Non-pooled object called reset method. Qarn::(anonymous namespace)::PooledFace\n");
}

TEST_F(PoolingManagerTest, NeverReusesDestroyedObjects) {
    PoolingManager::Pool pool(screen, true);
    // Runs once with a separate pool and once with the default one. The cast gives both elements
    // the same type, without which the list wouldn't compile.
    for (PoolingManager::Pool* into : {&pool, static_cast<PoolingManager::Pool*>(nullptr)}) {
        PooledFace& face = PoolingManager::GetPooledObject(card);
        PoolingManager::RecycleObject(&face, into);
        Destroy(face.Object());
        // Asks before another frame runs, so the pool has to refuse an object that was only just
        // passed to Destroy.
        EXPECT_NE(&PoolingManager::GetPooledObject(card, nullptr, into), &face);
        app.Step(0.02f);
        EXPECT_EQ(log.Take(), "Pooled instance not correctly destroyed. Qarn::(anonymous namespace)::PooledFace\n");
        // The pool still works after the report and hands out a usable object.
        EXPECT_TRUE(PoolingManager::GetPooledObject(card, nullptr, into).Object().IsActive());
    }
}

// Returns its face to the pool when it is destroyed.
struct ChatLine : Engine::Component {
    void OnDestroy() override { PoolingManager::RecycleObject(face); }
    PooledFace* face = nullptr;
};

TEST_F(PoolingManagerTest, TakesObjectsBackWhileTheirParentIsDestroyed) {
    // The face is a child of the screen, so it would be destroyed along with it unless recycling
    // moves it out in time.
    PooledFace& face = PoolingManager::GetPooledObject(card, &screen);
    screen.Add<ChatLine>().face = &face;
    Destroy(screen);
    app.Step(0.02f);
    EXPECT_EQ(log.Take(), "");
    // Getting the same object without a message in the log shows that it survived the end of its
    // former parent.
    EXPECT_EQ(&PoolingManager::GetPooledObject(card), &face);
}

}  // namespace
}  // namespace Qarn
