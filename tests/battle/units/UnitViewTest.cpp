#include "battle/units/views/UnitView.h"

#include <gtest/gtest.h>

#include "combat/units/UnitType.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {
namespace {

class UnitViewTest : public testing::Test {
protected:
    UnitViewTest() {
        type.scmlPath = "unit/grunt.scml";
        type.spriteAnimEntityName = "grunt";
        type.hpBarBackgroundSpriteName = "unitbar";
        type.hpBarFillSpriteName = "unitbar_fill_red";
        type.hpBarOffsetY = 80;
        view.Init(type);
    }

    Engine::App app;
    UnitType type;
    UnitView& view = Instantiate(Engine::TemplateOf<UnitView>(Engine::Template::Require("battle/Unit")));
};

TEST_F(UnitViewTest, HealthBarShrinksToItsLeftEnd) {
    const Engine::SceneObject& bar = *view.Object().Find("HealthBar");
    const Engine::SceneObject& fill = *bar.Find("Fill");
    EXPECT_EQ(bar.LocalPosition().y, 80);
    EXPECT_FALSE(view.HpBarVisible());
    view.SetHpBarValue(0.5f);
    EXPECT_TRUE(view.HpBarVisible());
    const float width = fill.Get<Engine::SpriteRenderer>()->Bounds().Size().x;
    EXPECT_FLOAT_EQ(fill.LocalPosition().x, -width / 2);
    view.SetHpBarValue(0);
    EXPECT_FALSE(view.HpBarVisible());
}

TEST_F(UnitViewTest, AnimationFinishedCallbackRunsOnce) {
    int calls = 0;
    const auto play = [&] {
        view.PlayCharacterAnimation("attack", false);
        for (int i = 0; i < 30; ++i) app.Step(0.1f);
    };
    view.SetAnimationFinishedCallback([&] { ++calls; });
    play();
    play();
    EXPECT_EQ(calls, 1);
}

TEST_F(UnitViewTest, KeepsTheSpeedThatWasSetDuringAPause) {
    view.Pause();
    view.SetCharacterSpeed(0.5f);
    EXPECT_EQ(view.Animatable().GetAnimationSpeed(), 0);
    view.Unpause();
    EXPECT_EQ(view.Animatable().GetAnimationSpeed(), 0.5f);
    view.Unpause();
    EXPECT_EQ(view.Animatable().GetAnimationSpeed(), 0.5f);
}

}  // namespace
}  // namespace Qarn
