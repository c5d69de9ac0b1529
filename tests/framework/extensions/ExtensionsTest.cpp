/*
 * Covers helpers for lists, time spans and scene objects. The first two groups work on plain
 * values. The others share a fixture with a running app, a root object and one child, which lets
 * them tell local from world coordinates and roots from children.
 */
#include <gmock/gmock.h>

#include <numeric>
#include <stdexcept>
#include <vector>

#include "engine/App.h"
#include "framework/extensions/EngineExtensions.h"
#include "framework/extensions/ListExtensions.h"
#include "framework/extensions/TimeSpanExtensions.h"
#include "framework/extensions/TransformExtensions.h"

namespace Brimwick::Extensions {
namespace {

using Engine::SceneObject;
using Engine::TimeSpan;
using Engine::Vec3;
using testing::ElementsAre;

TEST(Shuffle, GivesTheSameOrderForTheSameSeed) {
    std::vector<int> list(10);
    std::iota(list.begin(), list.end(), 0);
    Engine::Random random(7), fresh(7);
    Shuffle(list, random);
    // The exact order is pinned, so a change to the random generator or to the way Shuffle draws
    // from it shows up here.
    EXPECT_THAT(list, ElementsAre(4, 1, 8, 6, 9, 2, 0, 5, 7, 3));

    // Lists of 0 or 1 elements must not draw a number. After the shuffles the reseeded generator
    // therefore still agrees with fresh, which has not been used yet.
    random = Engine::Random(7);
    for (std::size_t size : {0, 1}) {
        list.resize(size);
        Shuffle(list, random);
        Shuffle(list);
    }
    EXPECT_EQ(random.Next(), fresh.Next());
}

TEST(CeilToSeconds, RoundsUpToAMultiple) {
    // Up means towards positive infinity, also below zero: 61 becomes 120, but -61 becomes -60 and
    // -30 becomes 0. Exact multiples stay as they are.
    for (const auto& [seconds, ceiling] : {std::pair(61, 120), {60, 60}, {0, 0}, {-30, 0}, {-61, -60}}) {
        EXPECT_EQ(CeilToSeconds(TimeSpan::FromSeconds(seconds), 60), TimeSpan::FromSeconds(ceiling)) << seconds;
    }
    EXPECT_THROW(CeilToSeconds(TimeSpan::FromSeconds(1), 0), std::overflow_error);
}

// A plain interface that is no component, to show that a lookup can go by any base class of a
// component.
struct Panel {
    virtual ~Panel() = default;
};
struct MapPanel : Engine::Component, Panel {
    // Copies the title at creation, so createdTitle tells whether title was set before or after
    // that moment.
    void OnCreate() override { createdTitle = title; }
    int title = 0, createdTitle = 0;
};

class EngineExtensionsTest : public testing::Test {
protected:
    // Declared first, so the app exists before the objects are created and outlives the references
    // to them.
    Engine::App app;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& object = SceneObject::Create("object", &parent);
};

TEST_F(EngineExtensionsTest, SettersKeepTheOtherCoordinates) {
    parent.SetLocalPosition({10, 10, 10});
    parent.SetLocalScale(Vec3(2));
    object.SetLocalPosition({1, 2, 3});
    // This sets the world x. The parent sits at 10 with scale 2, so the local x becomes (30 - 10)
    // / 2 = 10, while the local y stays 2.
    SetPositionX(object, 30);
    SetLocalPositionZ(object, 5);
    EXPECT_EQ(object.LocalPosition(), Vec3(10, 2, 5));
    SetLocalScaleY(object, 3);
    FlipLocalScaleX(object);
    EXPECT_EQ(object.LocalScale(), Vec3(-1, 3, 1));
}

TEST_F(EngineExtensionsTest, LookFromTurnsTheZAxisAway) {
    // Includes straight up and straight down, where the direction is parallel to the y axis. All
    // directions have length 1, as they are compared with a rotated unit vector.
    for (const Vec3& direction : {Vec3(1, 0, 0), {0, 0, -1}, {0, 1, 0}, {0, -1, 0}, {0.6f, 0, 0.8f}}) {
        LookFrom(object, object.Position() - direction * 5.0f);
        EXPECT_NEAR(glm::distance(object.Rotation() * Vec3(0, 0, 1), direction), 0, 0.001f)
            << direction.x << direction.y << direction.z;
    }
}

TEST_F(EngineExtensionsTest, DestroysChildrenAtOnceOrAtTheEndOfTheFrame) {
    for (int i = 0; i < 2; ++i) SceneObject::Create("more", &parent);
    DestroyChildren(parent);
    // The two new objects and the fixture's child are still attached, as DestroyChildren leaves
    // the removal to the end of the frame.
    EXPECT_EQ(parent.Children().size(), 3u);
    app.Step(0.02f);
    EXPECT_EQ(parent.Children().size(), 0u);
    for (int i = 0; i < 3; ++i) SceneObject::Create("more", &parent);
    DestroyChildrenImmediate(parent);
    EXPECT_EQ(parent.Children().size(), 0u);
}

TEST_F(EngineExtensionsTest, FindsComponentsOfRootsOnly) {
    const Engine::Scene& scene = *parent.GetScene();
    object.Add<MapPanel>();
    // The panel sits on a child here, and the search does not descend below the roots.
    EXPECT_EQ(GetFirstComponentInRootSceneObjects<Panel>(scene), nullptr);
    MapPanel& panel = parent.Add<MapPanel>();
    EXPECT_EQ(GetFirstComponentInRootSceneObjects<Panel>(scene), &panel);
}

TEST_F(EngineExtensionsTest, SetsComponentsUpBeforeTheyAreCreated) {
    const auto setTitle = [](MapPanel& panel) { panel.title = 7; };
    EXPECT_EQ(AddComponentWithDeactivate<MapPanel>(object, setTitle).createdTitle, 7);

    const auto fail = [](MapPanel&) { throw std::runtime_error("no title"); };
    // An exception from the setup passes through to the caller, but the object is active again
    // afterwards.
    EXPECT_THROW(AddComponentWithDeactivate<MapPanel>(object, fail), std::runtime_error);
    EXPECT_TRUE(object.IsActive());

    // The earlier state is restored, so an object that was inactive is not switched on.
    object.SetActive(false);
    AddComponentWithDeactivate<MapPanel>(object, setTitle);
    EXPECT_FALSE(object.IsActive());
}

}  // namespace
}  // namespace Brimwick::Extensions
