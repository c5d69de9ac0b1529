/*
 * Tests how a unit looks on screen, with an app and a view but no battle: health bar, animations,
 * selection ring, effects and menu pictures. Stepping the app moves animations and fades forward,
 * after which the tests read positions, scales and colours from the scene objects. The fixture
 * fills in the type before it passes it to Init.
 */
#include "battle/units/views/UnitView.h"

#include <gtest/gtest.h>

#include "battle/units/views/UnitSelectedHighlight.h"
#include "battle/units/views/UnitUiView.h"
#include "combat/units/UnitType.h"
#include "engine/App.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "spells/effects/AliveEffect.h"
#include "spells/effects/EffectData.h"
#include "support/Row.h"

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

    // Members are built in this order, so the app and the type exist before the view is
    // instantiated.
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
    // The fill has to shift as it shrinks. If the bar is 100 wide, its left end is at -50, and a
    // fill of 50 touches that end when its centre is at -25.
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
    // The animation runs a second time without setting the callback again, which shows that the
    // view drops it after the first call.
    play();
    EXPECT_EQ(calls, 1);
}

TEST_F(UnitViewTest, TheRingOfAnAttackedEnemyGrowsBeforeItVanishes) {
    view.ShowEnemySelectedHighlight(1.5f);
    app.Step(0.05f);
    view.ConfirmEnemySelectedHighlight();
    // Fetched while the ring is shown, because the reference is still read after it has faded.
    const auto& ring = view.Object().GetInChildren<UnitSelectedHighlight>()->Object();
    for (int i = 0; i < 8; ++i) app.Step(0.05f);
    // Growing comes first: 0.4 seconds after the confirmation the ring has the size passed above,
    // and 0.4 seconds later it is transparent.
    EXPECT_FLOAT_EQ(ring.LocalScale().x, 1.5f);
    for (int i = 0; i < 8; ++i) app.Step(0.05f);
    EXPECT_EQ(GetAlpha(ring.Require<Engine::SpriteRenderer>()), 0);
}

TEST_F(UnitViewTest, AliveEffectsAppearAndVanishWithTheUnit) {
    const EffectData halo(Row("halo spriter effect/zap.scml zap zap"), nullptr);
    AliveEffect& effect = view.CreateAliveEffect();
    effect.Init(halo, {0, 0}, 1);
    const auto alphaAfter = [&](float seconds) {
        // With 0 seconds the loop doesn't run, so the colour is read as the call before has left
        // it.
        for (float time = 0; time < seconds; time += 0.05f) app.Step(0.05f);
        return effect.Object().GetInChildren<Engine::FigureRenderer>()->GetColor().a;
    };
    // The second round shows that the same effect can start again after it has ended.
    for (int life = 0; life < 2; ++life) {
        effect.StartAnimation();
        EXPECT_EQ(alphaAfter(0), 0);
        EXPECT_EQ(alphaAfter(0.4f), 1);
        effect.RunEndSequence();
        EXPECT_EQ(alphaAfter(0.4f), 0);
    }
}

TEST_F(UnitViewTest, PicturesShowTheFigureWhereTheMenuWantsIt) {
    type.offset = {1, 2};
    type.compactOffset = {3, 4};
    type.center = {5, 6};
    type.shieldScmlPath = "unit/grunt.scml";
    type.shieldSpriteAnimEntityName = "grunt";
    type.shieldOffset = {10, 0};
    Engine::SceneObject& canvas = Engine::SceneObject::Create();
    canvas.Add<Engine::Canvas>();
    auto& picture =
        Instantiate(Engine::TemplateOf<UnitUiView>(Engine::Template::Require("battle/UnitPicture")), &canvas);
    const auto positionOf = [&](const char* root) {
        app.Step(0.1f);  // removes the last figure
        return Engine::Vec2(picture.Object().Find(root)->Children()[0]->LocalPosition());
    };

    // The flag chooses between offset and, when true, compactOffset.
    picture.InitBestiary(type, false);
    EXPECT_EQ(positionOf("Character"), Engine::Vec2(1, 2));
    picture.InitBestiary(type, true);
    EXPECT_EQ(positionOf("Character"), Engine::Vec2(3, 4));
    // Centring subtracts center: the figure goes from (0, 0) to (-5, -6), and the shield from its
    // own offset (10, 0) to (5, -6).
    picture.InitAvatarCentered(type, false);
    EXPECT_EQ(positionOf("Character"), Engine::Vec2(-5, -6));
    EXPECT_EQ(positionOf("Shield"), Engine::Vec2(5, -6));
    picture.AddUnitTypeYOffset(type);
    // The call changes x as well, from 5 back to the 10 of shieldOffset.
    EXPECT_EQ(positionOf("Shield"), Engine::Vec2(10, -4));
}

}  // namespace
}  // namespace Qarn
