/*
 * Calls script actions that change what is seen or heard and checks their traces: effects and
 * figures on the screen, the shader's light, hints, and the place of the level when the ground
 * shakes. StartScript puts markers and units with the same tags in the level, so a test can tell
 * whether an action picks one of them, all, or just one sort. The last test runs a mixed script
 * and asks that nothing is logged.
 */
#include "battle/hud/hints/GameBarHint.h"
#include "config/LibraryManager.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"
#include "levels/hints/HintManager.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "save/PlayerSaveData.h"
#include "spells/effects/IEffect.h"
#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

// Two markers and two units, each with the tags 3 and 4.
class PresentationActionsTest : public BattleTest {
protected:
    void StartScript(const std::string& rows) {
        StartRows(Road + std::string(R"(
item marker 300 600 0 0 3 0
item marker 700 600 0 0 4 0
item unit mino/grunt 500 600 0 3 neutral
item unit mino/grunt 540 600 0 4 neutral
)") + rows);
        Step();
    }
    // The pointers are good while the figures exist; some vanish when they have played, so ask
    // again after a step.
    std::vector<ScmlNode*> Figures() const {
        std::vector<ScmlNode*> figures;
        fight->LevelController().IterateScmlItemsUsing([&](ScmlNode& node) { figures.push_back(&node); });
        return figures;
    }
};

TEST_F(PresentationActionsTest, EffectsPlayAtMarkersAndOnUnits) {
    // With tags 3 and 4, 7 plays at both markers and on both units, which makes 4; 6 leaves out
    // one sort and makes 2. In "3 3 ; 4" the tags end at the semicolon: one marker and one unit.
    // Nothing has the tag 9.
    struct {
        const char* bitsAndTags;
        std::size_t effects;
    } const cases[] = {{"7 3 4", 4}, {"6 3 4", 2}, {"3 3 ; 4", 2}, {"5 4", 1}, {"2 9", 0}};
    for (const auto& test : cases) {
        StartScript(std::string("action effect -2 1 0 0 0 0 dust ") + test.bitsAndTags);
        CallScript();
        EXPECT_EQ(Shown<IEffect>().size(), test.effects) << test.bitsAndTags;
    }
    Engine::CapturedLog log;
    StartScript("action effect -2 1 0 0 0 0 nothing 7 3 4");
    CallScript();
    EXPECT_EQ(log.Take(), "Action effect run fail, Invalid/Null effect\n");
}

TEST_F(PresentationActionsTest, FiguresAppearAtMarkersAndAreFoundByTheirTags) {
    StartScript(R"(
action wendle -2 1 0 0 0 0 1 3 4 ; unit/grunt.scml grunt cheer 2 0 0
action spriter -2 2 0 0 0 0 0 3 4 ; unit/grunt.scml grunt cheer 0 1 0
action visible -2 3 0 0 0 0 0 3 4 ;
action move -2 4 0 0 0 0 1 3 4 ; in 10 0 1
)");
    CallScript(1);
    ASSERT_EQ(Figures().size(), 2);
    EXPECT_EQ(Figures()[1]->Position(), Engine::Vec2(700, 600));
    const float length = Figures()[0]->Animatable().GetAnimationDuration("cheer");
    ASSERT_GT(length, 0);
    // Times follow the length of the animation: 0.1 seconds remain of two rounds. The paused 0.3
    // would use them up if they counted; the 0.2 after the pause do.
    Step(2 * length - 0.1f);
    EXPECT_EQ(Figures().size(), 2);
    fight->PauseBattle();
    app.Step(0.3f);
    fight->UnpauseBattle();
    EXPECT_EQ(Figures().size(), 2);
    Step(0.2f);
    EXPECT_EQ(Figures().size(), 0) << "it has played twice";

    CallScript(2);
    Step(3 * length);
    ASSERT_EQ(Figures().size(), 1) << "at one marker, for ever";
    const ScmlNode& figure = *Figures()[0];
    const float x = figure.Position().x;
    CallScript(4);
    Step(1.1f);
    EXPECT_NEAR(figure.Position().x, x + 10, 0.01f);
    CallScript(3);
    EXPECT_FALSE(figure.Object().IsActive());
}

TEST_F(PresentationActionsTest, ItGetsDarkAtNight) {
    const auto light = [] {
        // The result of Find is dereferenced at once, so _Ambient must have been set by then.
        return std::get<float>(*Engine::Assets::Require<Engine::Shader>("night")->shared.Find("_Ambient"));
    };
    const char* ramps = "action light_ramp -2 1 0 0 0 0 0.2 2\naction light_ramp -2 2 0 0 0 0 1.5 0\n";
    StartScript(std::string("night 0.6\n") + ramps);
    EXPECT_EQ(light(), 0.6f);
    CallScript(1);
    Step(1);
    // Halfway from 0.6 to 0.2 in two seconds is 0.4. The second ramp takes no time and asks for
    // 1.5, but the light stops at 1.
    EXPECT_NEAR(light(), 0.4f, 0.01f);
    Step(1.1f);
    EXPECT_EQ(light(), 0.2f);
    CallScript(2);
    Step();
    EXPECT_EQ(light(), 1);
    StartScript(ramps);
    CallScript(1);
    Step(3);
    EXPECT_EQ(light(), 1) << "by day it stays as it is";
}

TEST_F(PresentationActionsTest, AHintIsOfferedOnce) {
    GameManager& game = *GameManager::Instance();
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(game.LibraryManager()->DefaultPlayerSaveData()));
    const std::string hint = game.HintManager()->GetKnownHints(nullptr).at(0)->hintId;
    const std::string other = game.HintManager()->GetKnownHints(nullptr).at(1)->hintId;
    StartScript(
        fmt::format("action hint -2 1 0 0 0 0 {0} 0\naction hint -2 2 0 0 0 0 {1} 1\n"
                    "action hint -2 3 0 0 0 0 {1} 0",
                    hint, other));
    CallScript(1);
    CallScript(1);
    EXPECT_EQ(Shown<GameBarHint>().size(), 1);
    // The row of tag 2 ends in 1, which marks the hint as known without showing it, so tag 3 has
    // nothing left to offer.
    CallScript(2);
    CallScript(3);
    EXPECT_EQ(Shown<GameBarHint>().size(), 1) << "the player counts as knowing it";
}

TEST_F(PresentationActionsTest, TheOthersRunWithoutAComplaint) {
    // Begun before the start, so that complaints about reading the rows are caught as well.
    Engine::CapturedLog log;
    StartScript(R"(
night 0.5
action anim -2 1 0 0 0 0 flame 2 1 1 3 4 ;
action flare -2 1 0 0 0 0 0 0.1 0.2 0.3 1 80 1 3 4 ;
action flash -2 1 0 0 0 0 100 20 2 1
action quake_ramp -2 1 0 0 0 0 4 1
action music -2 1 0 0 0 0 music/stop.ogg 1
action music -2 1 0 0 0 0 battle02 1
action sfx -2 1 0 0 0 0 snd/roar.ogg 1 0.1 0.1
action sfx -2 1 0 0 0 0 roar 0 1 1
action change_cmap -2 1 0 0 0 0 1 3 4 ; nothing
)");
    CallScript();
    const Engine::Vec2 place(fight->LevelLocationHolder().Object().LocalPosition());
    Step(0.5f);
    EXPECT_NE(Engine::Vec2(fight->LevelLocationHolder().Object().LocalPosition()), place) << "the ground shakes";
    // By now the shaking is over, and the level must be exactly where it was, without any drift.
    Step(3);
    EXPECT_EQ(Engine::Vec2(fight->LevelLocationHolder().Object().LocalPosition()), place);
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Qarn
