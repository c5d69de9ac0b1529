/*
 * Runs script rows that move, turn, scale, hide or unblock scenery, and looks at what they leave
 * behind. StartScript writes a level with the rows and takes one step, CallScript sets a script
 * off, and Step lets time pass until the duration in the row is over. Trees and shadows come from
 * separate lists of the level controller, so both are checked.
 */
#include "levels/scene/LevelController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2, Engine::Vec3;

// A tree with the tag 9, another one, and a script that is called with the tag 1.
class SceneryActionsTest : public BattleTest {
protected:
    // The tree with the tag 9 is written first, and the tests rely on finding it at index 0 of
    // Trees() and the other one at index 1.
    void StartScript(const std::string& rows) {
        StartRows(Road + std::string("item sprite oak.png 500 600 0 0 9 0\nitem sprite oak.png 100 600 0 0 8 0\n") +
                  "item marker 300 200 0 0 3 0\nitem marker 700 200 0 0 4 0\n" + rows);
        Step();
    }
    std::vector<Node*> Trees() const {
        std::vector<Node*> trees;
        fight->LevelController().IterateStaticItemsUsing([&](Node& node) { trees.push_back(&node); });
        return trees;
    }
    // Needs a running level in which something with the tag 9 has a shadow, since the pointer is
    // dereferenced.
    Node& Shadow() const {
        Node* shadow = nullptr;
        fight->LevelController().IterateShadowsUsing([&](Node& node) {
            if (node.tag == 9) shadow = &node;
        });
        return *shadow;
    }
};

TEST_F(SceneryActionsTest, TransformTaggedSceneryAndItsShadow) {
    // The 1 or 0 before the tag makes a change relative or absolute. The script is called twice,
    // so 10 -20 leads from (500, 600) to (520, 560), 20 degrees become 40, and the relative scale
    // ends at 1 + 2 * 0.5 = 2 and 1 + 2 * 3 = 7. A scale row that begins with 0 uses its first
    // factor on both axes. A curve without markers moves nothing.
    struct {
        const char* action;
        Vec2 position{500, 600};
        float angle = 0;
        Vec2 scale{1, 1};
        Vec2 positionOfShadow = position;
    } const cases[] = {
        {"move -2 1 0 0 0 0 1 9 ; in 10 -20 1", {520, 560}},
        {"move -2 1 0 0 0 0 0 9 ; sine_out 10 20 1", {10, 20}},
        {"rotate -2 1 0 0 0 0 0 9 ; in 270 1", {500, 600}, -90},
        {"rotate -2 1 0 0 0 0 1 9 ; in 20 0", {500, 600}, 40},
        {"scale -2 1 0 0 0 0 0 9 ; 0 in 0.5 3 1", {500, 600}, 0, {0.5f, 0.5f}},
        {"scale -2 1 0 0 0 0 0 9 ; 1 in 0.5 3 1", {500, 600}, 0, {0.5f, 3}},
        {"scale -2 1 0 0 0 0 1 9 ; 1 in 0.5 3 0", {500, 600}, 0, {2, 7}},
        {"bezier -2 1 0 0 0 0 0 9 ; in 1 3", {300, 200}},
        {"bezier -2 1 0 0 0 0 0 9 ; in 1 ;"},
    };
    for (const auto& test : cases) {
        StartScript(std::string("action ") + test.action);
        const Node& tree = *Trees().at(0);
        CallScript();
        Step(1.2f);
        CallScript();
        Step(1.2f);
        for (const Node* node : {&tree, const_cast<const Node*>(&Shadow())}) {
            EXPECT_LT(glm::distance(node->Position(), test.position), 0.01f) << test.action;
            EXPECT_NEAR(Engine::DegreesOf(node->Object().LocalRotation()), test.angle, 0.01f) << test.action;
            EXPECT_LT(glm::distance(Vec2(node->Object().LocalScale()), test.scale), 0.01f) << test.action;
        }
        EXPECT_EQ(Trees().at(1)->Position(), Vec2(100, 600)) << test.action;
    }
}

TEST_F(SceneryActionsTest, ACurveLeadsThroughItsMarkersInTheirOrder) {
    StartScript("action bezier -2 1 0 0 0 0 1 9 ; in 2 3 4 ;");
    Node& tree = *Trees().at(0);
    CallScript();
    // The first part of the way is 447 long, the second 400.
    Step(2 * 447.2f / 847.2f);
    // The speed is even along the whole curve, so the first marker is reached after 1.06 of the 2
    // seconds.
    EXPECT_LT(glm::distance(tree.Position(), Vec2(300, 200)), 10);
    const int orderBelow = tree.SortingOrder();
    EXPECT_GT(orderBelow, Trees().at(1)->SortingOrder()) << "lower on the screen is in front";
    Step(1.1f);
    EXPECT_LT(glm::distance(tree.Position(), Vec2(700, 200)), 0.1f);
    EXPECT_LT(glm::distance(Shadow().Position(), tree.Position()), 0.1f);
}

TEST_F(SceneryActionsTest, WhatBeginsToMoveTogetherGoesToTheSameRandomPoint) {
    StartScript(
        "item marker 500 300 0 0 5 200\naction bezier -2 1 0 0 0 0 0 9 ; in 1 5 ;\n"
        "action bezier -2 1 0 0 0 0 0 8 ; in 1 5 ;");
    CallScript();
    Step(1.1f);
    const Vec2 point = Trees().at(0)->Position();
    EXPECT_EQ(Trees().at(1)->Position(), point);
    // The random point is shared within one call only; the next call draws another.
    CallScript();
    Step(1.1f);
    EXPECT_NE(Trees().at(0)->Position(), point);
}

TEST_F(SceneryActionsTest, SceneryCanBeHiddenAndCellsOpened) {
    // The two cells are 512 wide, so the point (700, 300) checked below lies in the second one.
    StartScript(R"(
collision_map 2 1 512 768 !#
action visible -2 1 0 0 0 0 0 9 ;
action visible -2 2 0 0 0 0 1 9 ;
action open_region -2 1 0 0 0 0 1 2 77 ;
action open_region -2 2 0 0 0 0 0 2 ;
)");
    // Each round checks what the call before it left, so the first one sees the untouched level.
    for (const bool open : {false, true, false}) {
        EXPECT_EQ(Trees().at(0)->Object().IsActive(), !open);
        EXPECT_EQ(Shadow().Object().IsActive(), !open);
        EXPECT_TRUE(Trees().at(1)->Object().IsActive());
        EXPECT_EQ(fight->Level().CollisionMap().BlockedOrOutside({700, 300}), !open);
        CallScript(open ? 2 : 1);
    }
}

}  // namespace
}  // namespace Qarn
