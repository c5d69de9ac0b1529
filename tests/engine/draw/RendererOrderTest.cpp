/*
 * Checks the order in which a RendererList draws, by renderers that append the name of their
 * object to a string instead of drawing. Sorting groups order their contents among themselves and
 * take one place in the order around them, while tree groups follow the hierarchy. The names are
 * chosen so that the first expectation of most tests reads alphabetically. Later steps change the
 * tree or the groups and draw again, so each depends on the steps before it.
 */
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// Shared by all letters, so Drawn has to clear it before each pass.
std::string drawn;

struct Letter : Renderer {
    void Draw(Painter&) override { drawn += Object().Name(); }
};

class RendererOrderTest : public testing::Test {
protected:
    Letter& Add(const char* name, int order = 0, SceneObject* parent = nullptr, float z = 0) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.SetLocalPosition({0, 0, z});
        Letter& letter = object.Add<Letter>();
        letter.SetSortingOrder(order);
        return letter;
    }
    template <class Group>
    Group& AddGroup(int order = 0, SceneObject* parent = nullptr) {
        Group& group = SceneObject::Create({}, parent).Add<Group>();
        group.SetSortingOrder(order);
        return group;
    }
    static std::string Drawn(LayerMask layers = {}) {
        drawn.clear();
        Painter painter;
        painter.SetLayers(layers);
        RendererList::World().DrawSorted(painter);
        return drawn;
    }

    App app_;
};

// A greater z is further behind: "a" at 0.5 comes before "b" at 0, and "d" after "c" though it is
// nearer by only 0.00001. Among equals, the older one is drawn first, as "b" before "c". Layer 1
// puts "h" last in spite of its order of -5.
TEST_F(RendererOrderTest, SortsByLayerThenOrderThenZThenAge) {
    Add("g", 1);
    Add("d", 0, nullptr, -0.00001f);
    Add("b");
    Add("c");
    Add("a", 0, nullptr, 0.5f);
    Add("e", 0, nullptr, -3);
    Add("h", -5).SetSortingLayer(1);
    Add("f", 1, nullptr, 2);
    Add("0", -1, nullptr, -9);
    EXPECT_EQ(Drawn(), "0abcdefgh");
}

TEST_F(RendererOrderTest, GroupsAreDrawnAsOneBlock) {
    Add("a", -1);
    Add("z", 2);
    SceneObject& outer = AddGroup<SortingGroup>(1).Object();
    Add("f", 9, &outer);
    Add("b", -9, &outer);
    auto& inner = AddGroup<SortingGroup>(0, &outer);
    SceneObject& between = SceneObject::Create({}, &inner.Object());
    Add("e", 8, &between);
    Add("c", -20, &between);
    EXPECT_EQ(Drawn(), "abcefz");

    // Changes of the tree and of groups move renderers to other groups.
    inner.SetEnabled(false);
    // Without the inner group its letters are sorted with those of the outer one: c -20, b -9, e
    // 8, f 9.
    EXPECT_EQ(Drawn(), "acbefz");
    inner.SetEnabled(true);
    between.SetParent(nullptr);
    EXPECT_EQ(Drawn(), "cabfze");
    between.SetParent(&inner.Object());
    outer.SetActive(false);
    EXPECT_EQ(Drawn(), "az");
    outer.SetActive(true);
    EXPECT_EQ(Drawn(), "abcefz");
    DestroyNow(inner.Object());
    // "c" and "e" are gone too, as they were below the destroyed object.
    EXPECT_EQ(Drawn(), "abfz");
    Letter& late = Add("A", 100);
    late.Object().Add<SortingGroup>().SetSortingOrder(-100);  // also contains the components that were added before it
    EXPECT_EQ(Drawn(), "Aabfz");
}

TEST_F(RendererOrderTest, TreeGroupsDrawParentsBehindChildren) {
    SceneObject& canvas = AddGroup<TreeGroup>(5).Object();
    SceneObject& window = Add("a", 7, &canvas).Object();
    SceneObject& back = Add("b", 3, &window).Object();
    Add("c", 3, &back);
    SceneObject& figure = AddGroup<SortingGroup>(0, &window).Object();
    Add("e", 2, &figure);
    Add("d", 1, &figure);
    SceneObject& front = Add("f", -1, &window).Object();
    Add("_");
    EXPECT_EQ(Drawn(), "_abcdef");

    // An index beyond the last sibling moves the object to the end. Its child "c" moves along.
    back.SetSiblingIndex(9);
    EXPECT_EQ(Drawn(), "_adefbc");
    front.SetParent(&back);
    EXPECT_EQ(Drawn(), "_adebcf");
    // If an object has two groups, the first contains the second, which contains the other components.
    window.Add<TreeGroup>();
    window.Add<SortingGroup>();
    // Now the sorting group orders all that is below the window, and the window's own letter with
    // it: f -1, the figure 0, b 3, c 3, a 7.
    EXPECT_EQ(Drawn(), "_fdebca");
}

TEST_F(RendererOrderTest, OnlyVisibleLayersAreDrawn) {
    Add("a").Object().SetLayer(3);
    SceneObject& group = AddGroup<SortingGroup>().Object();
    Add("b", 0, &group).Object().SetLayer(3);
    Add("c", 0, &group);
    Add("d").Object().SetLayer(31);
    SceneObject& canvas = AddGroup<TreeGroup>().Object();
    canvas.SetLayer(5);
    Add("e", 0, &AddGroup<SortingGroup>(0, &canvas).Object());
    EXPECT_EQ(Drawn(LayerMask::Only(3)), "ab");
    // Sorting groups leave the choice to each renderer, so "b" was drawn above though its group is
    // on layer 0. A tree group decides for its contents: "e" is on layer 0 itself, but is missing
    // here and appears with the canvas's layer 5.
    EXPECT_EQ(Drawn({1u << 31 | 1}), "cd");
    EXPECT_EQ(Drawn(LayerMask::Only(5)), "e");
}

}  // namespace
}  // namespace Engine
