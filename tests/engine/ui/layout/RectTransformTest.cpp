/*
 * Checks how a rectangle follows from anchors, offsets and pivot, both when set in code and when
 * described by the rect attribute of a template. Expected values can be computed by hand from the
 * parent's size. Several tests change a parent and read a child at once, without running a frame,
 * so positions have to be up to date whenever they are asked for.
 */
#include "engine/ui/layout/RectTransform.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateError.h"
#include "engine/ui/Canvas.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

class RectTransformTest : public testing::Test {
protected:
    // The offsets are the distances of the lower left and upper right corners from their anchors.
    // Without a parent, the anchors refer to the rectangle of the canvas.
    static RectTransform& Add(Vec2 anchorMin, Vec2 anchorMax, Vec2 offsetMin, Vec2 offsetMax,
                              SceneObject* parent = nullptr) {
        RectTransform& rect = SceneObject::Create("rect", parent).Add<RectTransform>();
        rect.SetAnchors(anchorMin, anchorMax);
        rect.SetOffsets(offsetMin, offsetMax);
        return rect;
    }
    // The rectangle relative to the parent's lower left corner.
    static std::string InParent(const SceneObject& object) {
        const Vec2 corner = Vec2(object.LocalPosition()) - object.Parent()->GetRectTransform().Rect().min;
        const Rect& rect = object.GetRectTransform().Rect();
        return fmt::format("{} {} {} {}", corner.x + rect.min.x, corner.y + rect.min.y, corner.x + rect.max.x,
                           corner.y + rect.max.y);
    }

    TemporaryFolder content_;
    // Declared after the folder because it needs its path. It is also destroyed first, while the
    // folder still exists.
    App app_{{.contentFolder = content_.Path()}};
};

TEST_F(RectTransformTest, IsDescribedByAnAttributeInTemplates) {
    struct Case {
        const char* rect;
        const char* inParent;  // the parent has 400 x 300
    };
    // Four numbers mean left, bottom, right and top, and "at" shifts the result: "fill 10 20 30 40
    // at 1 2" goes from 10 + 1 and 20 + 2 to 400 - 30 + 1 and 300 - 40 + 2. Percentages refer to
    // what the margin leaves: "right 50% margin 20" is (400 - 40) / 2 = 180 wide.
    const std::vector<Case> cases{
        {"fill", "0 0 400 300"},
        {"fill 10", "10 10 390 290"},
        {"fill 10 20", "10 20 390 280"},
        {"fill 10 20 30 40 at 1 2", "11 22 371 262"},
        {"center 100 50", "150 125 250 175"},
        {"40", "180 130 220 170"},
        {"bottom 60", "0 0 400 60"},
        {"top 60 margin 10", "10 230 390 290"},
        {"right 60 at -5 0", "335 0 395 300"},
        {"top 100 50", "150 250 250 300"},
        {"top left 100 50 margin 10 0 0 20", "10 230 110 280"},
        {"bottom right 40", "360 0 400 40"},
        {"left 50%", "0 0 200 300"},
        {"right 50% margin 20", "200 20 380 280"},
        {"50% 100", "100 100 300 200"},
    };
    std::string nodes;
    // One node for each case, in the same order, so that child i belongs to case i. The uneven
    // pivots of nodes and parent show that the attribute describes the same rectangle whatever the
    // pivot is.
    for (const Case& c : cases) nodes += fmt::format("<node pivot='0 0.5' rect='{}'/>", c.rect);
    content_.Write("templates/Panel.xml", "<template rect='400 300' pivot='1 0'>" + nodes + "</template>");
    const Template panel = Template::Require("Panel");
    const SceneObject& copy = Instantiate(panel);
    for (std::size_t i = 0; i < cases.size(); ++i) {
        // The prototype and its copy are both checked, as a copy has to bring along its anchors
        // and offsets.
        EXPECT_EQ(InParent(*panel.Prototype().Children()[i]), cases[i].inParent) << cases[i].rect;
        EXPECT_EQ(InParent(*copy.Children()[i]), cases[i].inParent) << cases[i].rect;
    }
}

TEST_F(RectTransformTest, WrongWordsAreReported) {
    const std::pair<const char*, const char*> cases[] = {
        {"rect='botom 160'", "'botom' is neither a side nor a length"},
        {"rect='left'", "'left' should say how large"},
        {"rect='fill 1 2 3'", "'1 2 3' should be one, two or four numbers"},
        {"rect='64' position='1 2'", "a UI object has no position"},
    };
    std::string nodes, all;
    // All faults are put in one template, so the error must list every one of them and not stop at
    // the first.
    for (const auto& [attributes, fault] : cases) nodes += fmt::format("<node {}/>", attributes);
    content_.Write("templates/Wrong.xml", "<template>" + nodes + "</template>");
    try {
        Template::Require("Wrong").Prototype();
    } catch (const TemplateError& error) {
        // If nothing is thrown, the text stays empty and the expectations below fail.
        all = error.what();
    }
    for (const auto& [attributes, fault] : cases) EXPECT_THAT(all, testing::HasSubstr(fault)) << attributes;
}

TEST_F(RectTransformTest, FollowsChangesOfItsParents) {
    RectTransform& window = Add({0.5f, 0.5f}, {0.5f, 0.5f}, {-200, -150}, {200, 150});
    SceneObject& plain =
        SceneObject::Create("plain", &window.Object());  // without a rectangle: its children use that of the window
    RectTransform& bar = Add({0, 0}, {1, 0}, {10, 10}, {-10, 60}, &plain);
    RectTransform& button = Add({1, 0.5f}, {1, 0.5f}, {-40, -10}, {0, 10}, &bar.Object());
    // The bar reaches from x = -190 to 190 and from y = -140 to -90 in the window. The button's
    // right edge is at 190 and it is 40 wide, so its middle is at 170, and -115 is half the bar's
    // height.
    EXPECT_EQ(button.Object().Position(), Vec3(170, -115, 0));
    window.Object().SetActive(false);
    // Changed while the window is inactive; the rectangles below it must follow all the same.
    window.SetSize({600, 150});
    EXPECT_EQ(bar.Size(), Vec2(580, 50));
    EXPECT_EQ(button.Object().Position(), Vec3(270, -40, 0));
    bar.SetPivot({0, 0});
    // A new pivot keeps its distance from the anchors, so the bar itself moves. Its left edge goes
    // from -290 to -300 and its lower edge from -65 to -40, and the button goes along by (-10,
    // 25).
    EXPECT_EQ(button.Object().Position(), Vec3(260, -15, 0));
}

TEST_F(RectTransformTest, AgreesWithTheObjectsPosition) {
    RectTransform& left = Add({0, 0}, {0, 1}, {0, 0}, {400, 0});
    RectTransform& right = Add({1, 0}, {1, 1}, {-400, 0}, {0, 0});
    RectTransform& card = Add({0, 1}, {0, 1}, {0, -100}, {100, 0}, &left.Object());
    SceneObject& object = card.Object();
    object.SetLocalPosition({20, 30, -1});
    // The local position counts from the middle of the strip, the anchored one from its upper left
    // corner at (-200, 768): 20 + 200 = 220 and 30 - 768 = -738.
    EXPECT_EQ(card.AnchoredPosition(), Vec2(220, -738));
    card.SetAnchoredPosition({100, -100});
    // The anchored position has no depth, so z stays -1.
    EXPECT_EQ(object.LocalPosition(), Vec3(-100, 668, -1));
    const Vec3 inWorld = object.Position();
    object.SetParent(&right.Object());
    EXPECT_EQ(object.Position(), inWorld);
    card.SetAnchoredPosition({100, -100});
    object.SetParent(&left.Object(), Keep::Local);
    // Keep::Local keeps the numbers and lets the object move. Both strips have the same size, so
    // the same anchored position has the same local one in each, and the card is back where it
    // was.
    EXPECT_EQ(object.Position(), inWorld);
}

// The canvas has a fixed height. Objects outside of any canvas use its rectangle, too.
TEST_F(RectTransformTest, TheCanvasHasTheAspectRatioOfTheScreen) {
    Screen::Set(2000, 1000);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    RectTransform& corner = Add({1, 1}, {1, 1}, {-10, -10}, {0, 0}, &canvas);
    // The canvas is 1536 high and so 3072 wide on a screen twice as wide as high. The middle of
    // the 10 x 10 corner is 5 units inside its edges at 1536 and 768.
    EXPECT_EQ(corner.Object().Position(), Vec3(1531, 763, 0));
    Screen::Set(1000, 1000);
    EXPECT_EQ(corner.Object().Position(), Vec3(763, 763, 0));
}

}  // namespace
}  // namespace Engine
