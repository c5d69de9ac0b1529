/*
 * Checks how rows, columns and grids place their children and how sizes travel between parents and
 * children. A test builds a tree, runs the layout with ArrangeNow or a frame, and compares the
 * places of the children as one string. Letters supplies content whose height depends on its
 * width, so a right result needs widths to be settled before heights are measured.
 */
#include "engine/ui/layout/Layout.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/LayoutElement.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

// Measures like a text with letters of 10 x 20 units that wraps.
struct Letters : Component, Measurable {
    static constexpr bool NeedsRect = true;
    // Across, it needs at least one letter and would like all of them in one line. The height
    // follows from the width the object has at that moment: 25 letters in a width of 100 give 2.5,
    // so 3 lines and 60 units.
    SizeHint Measure(int axis) override {
        const float width = static_cast<float>(count) * 10;
        if (axis == 0) return {10, width};
        const float lines = std::ceil(width / Object().GetRectTransform().Size().x);
        return {lines * 20, lines * 20};
    }
    void Fields(FieldReader& f) override { f("count", count); }
    int count = 0;
};
ENGINE_COMPONENT(Letters);

class LayoutTest : public UiTest {
protected:
    // Left, top, width and height of each child, from the upper left.
    static std::string Positions(const SceneObject& parent) {
        const Rect& area = parent.GetRectTransform().Rect();
        std::string offsets;
        for (auto& child : parent.Children()) {
            const Rect& rect = child->GetRectTransform().Rect();
            const Vec2 offset = child->LocalPosition();
            offsets += fmt::format("{:g},{:g} {:g}x{:g}  ", offset.x + rect.min.x - area.min.x,
                                   area.max.y - offset.y - rect.max.y, rect.Size().x, rect.Size().y);
        }
        // Removes the two spaces after the last child; substr couldn't do that on an empty string,
        // whose size minus 2 would wrap around.
        return offsets.empty() ? offsets : offsets.substr(0, offsets.size() - 2);
    }
};

TEST_F(LayoutTest, ArrangesChildren) {
    struct Case {
        const char* xml;
        const char* offsets;
    };
    // In the first case 40 + 20 + 60 = 120 units are centered in 300, so the row begins at 90 and
    // the second child at 150. Stretching shares the 180 units left over equally, 90 for each
    // child. Padding is given as left, bottom, right, top. In the grid of width 100, three cells
    // of 30 with two gaps of 5 just fit, so the fourth wraps. With rows='2' the cells fill a
    // column before the next one begins.
    for (const Case& c : {
             Case{"<template rect='300 100' row='20'><node rect='40 30'/><node rect='60'/></template>",
                  "90,35 40x30  150,20 60x60"},
             Case{"<template rect='300 100' row='20 top left'><Row padding='5 10 15 20'/>"
                  "<node rect='40 30'/><node rect='right 60'/></template>",
                  "5,20 40x30  65,20 60x70"},
             Case{"<template rect='100 200' column='10 bottom right'><node rect='40 30'/><node rect='60'/></template>",
                  "60,100 40x30  40,140 60x60"},
             Case{"<template rect='300 100' row='20'><Row stretchWidth='true' stretchHeight='true'/>"
                  "<node rect='40 30'/><node rect='60'/></template>",
                  "0,0 130x100  150,0 150x100"},
             // Children without a fixed size get the size of their content, and all space across the row. Stretched
             // ones fill the rest.
             Case{"<template rect='300 100' row='0 left top'><node><Letters count='5'/></node>"
                  "<node rect='80 90'><Letters count='5'/></node>"
                  "<node><LayoutElement stretchWidth='1' height='50'/></node></template>",
                  "0,0 50x100  50,0 80x90  130,0 170x50"},
             // If there is too little space, texts wrap, and other children keep their size.
             Case{"<template rect='100' column='0 top'><node><Letters count='25'/></node><node rect='120 "
                  "10'/></template>",
                  "0,0 100x60  -10,60 120x10"},
             Case{"<template rect='100' row='0 top'><node rect='60 10'/><node><Letters count='8'/></node></template>",
                  "0,0 60x10  60,0 40x100"},
             Case{"<template rect='100' row='0'><node rect='50'/><node active='false' rect='10'/>"
                  "<node rect='fill'><LayoutElement ignoreLayout='true'/></node></template>",
                  "25,25 50x50  45,45 10x10  0,0 100x100"},
             Case{"<template rect='auto auto' row='5'><Row padding='10'/><node><Letters count='3'/></node>"
                  "<node column='1'><node rect='40'/><node><Letters count='2'/></node></node></template>",
                  "10,10 30x61  45,10 40x61"},
             Case{"<template rect='100 100' grid='30 20'><Grid spacing='5 1' align='top left'/>"
                  "<node/><node/><node/><node/></template>",
                  "0,0 30x20  35,0 30x20  70,0 30x20  0,21 30x20"},
             Case{"<template rect='auto auto' grid='30 20'><Grid spacing='5 1' rows='2' padding='2'/>"
                  "<node/><node/><node/></template>",
                  "2,2 30x20  2,23 30x20  37,2 30x20"},
         }) {
        SceneObject& object = Make(c.xml);
        Layout::ArrangeNow(object);
        EXPECT_EQ(Positions(object), c.offsets) << c.xml;
        // A second run, now on an inactive object, must give the same result: arranging may not
        // depend on being active or build on the sizes of the last run.
        object.SetActive(false);
        Layout::ArrangeNow(object);
        EXPECT_EQ(Positions(object), c.offsets) << c.xml;
    }
}

// Updates layouts once per frame after any change.
TEST_F(LayoutTest, FollowsChanges) {
    SceneObject& list = Make(R"(
        <template rect="top 200 auto" column="0">
          <node name="A" rect="100 50"/>
          <node name="B" row="0"><node name="Text"><Letters count="3"/></node></node>
          <node name="C" rect="100 20"/>
        </template>)");
    // The step runs the layout of the frame. The list's own height comes first, as it has to
    // follow its content: 50 + 20 + 20 = 90.
    const auto offsets = [&] {
        Step();
        return fmt::format("{:g}: {}", list.GetRectTransform().Size().y, Positions(list));
    };
    EXPECT_EQ(offsets(), "90: 50,0 100x50  0,50 200x20  50,70 100x20");
    Letters& letters = *list.GetInChildren<Letters>();
    letters.count = 30;
    // Writing to the field tells nobody, so the layout has to be told. 30 letters need 300 units,
    // which are two lines in a width of 200.
    Layout::Invalidate(letters.Object());
    EXPECT_EQ(offsets(), "110: 50,0 100x50  0,50 200x40  50,90 100x20");
    // The height of 0 is replaced by that of the content. In a width of 80 the letters need four
    // lines, so 50 + 80 + 20 = 150. A, with its fixed width of 100, sticks out by 10 on both
    // sides.
    list.GetRectTransform().SetSize({80, 0});
    EXPECT_EQ(offsets(), "150: -10,0 100x50  0,50 80x80  -10,130 100x20");
    // The order of the siblings is the order in the column, so B now comes before A.
    list.Find("A")->SetSiblingIndex(1);
    list.Find("C")->GetRectTransform().SetSize({80, 10});
    EXPECT_EQ(offsets(), "140: 0,0 80x80  -10,80 100x50  0,130 80x10");
    // An inactive child takes no space but keeps its old rectangle, which is why B is still listed
    // with 80x80.
    list.Find("B")->SetActive(false);
    SceneObject::Create("D", &list).Add<LayoutElement>().SetPreferred({80, 5});
    EXPECT_EQ(offsets(), "65: 0,0 80x80  -10,0 100x50  0,50 80x10  0,60 80x5");
    list.Find("B")->SetActive(true);
    // A disabled component is no longer measured, so B shrinks to a height of 0.
    letters.SetEnabled(false);
    EXPECT_EQ(offsets(), "65: 0,0 80x0  -10,0 100x50  0,50 80x10  0,60 80x5");
    Destroy(*list.Find("A"));
    // Called without a step after Destroy: the destroyed child must not count any more, which
    // leaves 0 + 10 + 5 = 15.
    Layout::ArrangeNow(list);
    EXPECT_EQ(list.GetRectTransform().Size().y, 15);
}

TEST_F(LayoutTest, StretchedItemsShrinkAgain) {
    SceneObject& row = Make(R"(
        <template rect="300 100" row="0"><Row stretchWidth="true"/><node rect="40"/><node rect="60"/></template>)");
    Step();
    EXPECT_EQ(Positions(row), "0,30 140x40  140,20 160x60");
    // Each item first got 100 of the 200 spare units and now gets 50. Had the stretched sizes of
    // 140 and 160 become the items' own, there would be nothing left to share and they would stay
    // too large.
    row.GetRectTransform().SetSize({200, 100});
    Step();
    EXPECT_EQ(Positions(row), "0,30 90x40  90,20 110x60");
}

// Recovers from a width that was NaN.
TEST_F(LayoutTest, TextsWrapAgainWhenTheWidthChanges) {
    SceneObject& panel = Make("<template rect='200 100'><node rect='top auto'><Letters count='30'/></node></template>");
    Step();
    EXPECT_EQ(Positions(panel), "0,0 200x40");
    // NaN isn't equal even to itself, so comparing old and new widths can go wrong for good. Each
    // width gets its own frame, so NaN really passes through the layout; then 300 units in a width
    // of 100 give three lines.
    for (float width : {std::nanf(""), 100.0f}) {
        panel.GetRectTransform().SetSize({width, 100});
        Step();
    }
    EXPECT_EQ(Positions(panel), "0,0 100x60");
}

}  // namespace
}  // namespace Engine
