/*
 * Plays cutscenes from level scripts and checks what the player sees and can do meanwhile. Scenes
 * begin and end by actions; while one plays the cards and wave marks are hidden, a skip button may
 * show, and fighting waits. A skip, a restart and the end of the battle can each cut a scene
 * short, and the usual controls have to come back. A level that is a scene alone reports its end
 * by an event of its own instead of a battle result.
 */
#include "battle/scripting/CutSceneController.h"

#include "battle/hud/BattleCardBar.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/field/WaveIndicator.h"
#include "battle/hud/scenes/ChatBubble.h"
#include "battle/input/BattleCameraController.h"
#include "combat/BattleEvents.h"
#include "engine/Screen.h"
#include "engine/input/Keys.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shell/GlobalNotifier.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// A scene of three seconds begins with the tag 1. Whoever skips it gets luck.
class CutSceneTest : public BattleTest {
protected:
    // Tag 1 begins the scene and calls tag 2, whose action waits three seconds and ends it. The
    // last number of the first row is the tag that a skip calls, here the luck row. The screen
    // size is fixed because the tests turn screen points into level points.
    void StartScene(const std::string& rows = "") {
        Engine::Screen::Set(1280, 720);
        StartRows(std::string(Road) + R"(
wave 60 0 0 1 -1 0 -1
group enemy 0_1 mino/grunt 1 0 0 0 0 0 0 0 0
item marker 500 500 0 0 7 0
action cutscene -2 1 2 0 0 0 61 7 3
action cutscene -2 2 0 0 3 0 4 0 0
action luck -2 3 0 0 0 0 1 1
)" + rows);
        Step();
    }
    CutSceneController& Scene() const { return fight->CutSceneController(); }
    static bool HasCards() { return !Shown<BattleCardBar>().empty(); }
    static bool HasMarks() { return !Shown<WaveIndicator>().empty(); }
    static bool CanSkip() {
        return std::ranges::any_of(Shown<Engine::Button>(),
                                   [](auto* button) { return button->Object().Name() == "Skip"; });
    }
};

TEST_F(CutSceneTest, ThePlayerOnlyWatchesUntilItEnds) {
    StartScene();
    Tower("archer");
    const UnitModel& enemy = Enemy(Grunt("immobile"), {300, 400});
    const UnitModel& shooter = Enemy("orc/poacher", {100, 200});
    Defender(Grunt("immobile"), {150, 200});
    // Taken before the scene, to see the camera come nearer and go back afterwards.
    const Vec2 corner = fight->BattleCameraController().ScreenPointToLevelPoint({0, 0});
    EXPECT_TRUE(HasCards() && HasMarks() && !CanSkip());
    CallScript();
    // This stops half a second before the end. The next step passes the end by one second, and two
    // more give the tower time to shoot.
    Step(2.5f);
    EXPECT_TRUE(!HasCards() && !HasMarks() && CanSkip());
    EXPECT_GT(fight->BattleCameraController().ScreenPointToLevelPoint({0, 0}).y, corner.y) << "the camera is nearer";
    EXPECT_EQ(enemy.CurrentHealth(), 100) << "towers wait";
    EXPECT_FALSE(shooter.Opponent());
    EXPECT_NEAR(Scene().Progress(), 2.5f / 3, 0.02f);
    Step(1.5f);
    EXPECT_TRUE(HasCards() && HasMarks() && !CanSkip());
    EXPECT_NEAR(fight->BattleCameraController().ScreenPointToLevelPoint({0, 0}).y, corner.y, 1);
    Step(2);
    EXPECT_LT(enemy.CurrentHealth(), 100);
    EXPECT_TRUE(shooter.Opponent());
}

TEST_F(CutSceneTest, ItWaitsForWhoPutsTheGameAside) {
    StartScene();
    CallScript();
    Step(0.5f);
    // Leaving the app and coming back must not resume the battle by itself; the player does so by
    // closing the panel.
    app.SetPaused(true);
    app.SetPaused(false);
    EXPECT_TRUE(fight->BattlePaused());
    EXPECT_TRUE(fight->BattleOverlay().PausePanel().Object().IsActive());
    Engine::Keys::Press(Engine::Key::Back);
    Step(1);
    EXPECT_TRUE(fight->BattlePaused()) << "the back key does nothing";
    fight->BattleOverlay().PausePanel().Close();
    Step(1);
    EXPECT_FALSE(fight->BattlePaused());
    EXPECT_TRUE(Scene().IsPlayingCutscene());
}

TEST_F(CutSceneTest, ThePlayerCanSkipIt) {
    StartScene("action cutscene -2 9 0 0 0 0 1 0 3");
    CallScript();
    Step(0.5f);
    Engine::Keys::Press(Engine::Key::Back);
    Step();
    EXPECT_TRUE(Scene().IsPlayingCutscene()) << "the back key does nothing";
    Scene().Skip();
    Step();
    EXPECT_FALSE(Scene().IsPlayingCutscene());
    EXPECT_TRUE(HasCards());
    // A skip after the end has to do nothing, or luck would grow to 2.
    Scene().Skip();
    EXPECT_EQ(fight->LuckFromActions(), 1) << "once";

    fight->ResetLevelForBattleRestart();
    fight->StartFight({});
    // The scene of tag 9 names a skip tag as well, but its bits don't allow skipping, so Skip
    // leaves it running.
    CallScript(9);
    Scene().Skip();
    EXPECT_TRUE(Scene().IsPlayingCutscene()) << "not every scene can be skipped";
}

TEST_F(CutSceneTest, ARestartReplacesItWithinAFrame) {
    // Runs at the start and calls tag 1, so that each start of the fight begins the scene.
    StartScene("action nop -1 0 1 0 0 0");
    Step(2);
    const auto lowerEdge = [&] { return fight->BattleCameraController().ScreenPointToLevelPoint({0, 0}).y; };
    const float edge = lowerEdge();
    const auto restart = [&] {
        fight->ResetLevelForBattleRestart();
        fight->StartFight({});
    };
    restart();
    // This is as far into the scene as the first measurement. A restart that kept the camera near
    // would give another edge.
    Step(2);
    EXPECT_EQ(lowerEdge(), edge) << "the camera is as near as in the first";
    // No step comes between this skip and the next, so the old scene and the new one meet within
    // one frame.
    Scene().Skip();
    restart();
    Scene().Skip();
    Step(1);
    EXPECT_TRUE(HasCards() && !CanSkip());
}

TEST_F(CutSceneTest, ItEndsWithTheBattle) {
    // Both kinds of result ask for a scene, -3 with lives left and -4 with none.
    StartScene("action cutscene -4 0 0 0 0 0 1 0 0\naction cutscene -3 0 0 0 0 0 1 0 0");
    CallScript();
    Step(0.5f);
    fight->SetShouldEndBattleFlag();
    Step();
    EXPECT_FALSE(Scene().IsPlayingCutscene()) << "nor does another one begin over the result";
    fight->ResetLevelForBattleRestart();
    fight->StartFight({});
    Step();
    EXPECT_TRUE(HasCards() && HasMarks());
}

TEST_F(CutSceneTest, ALevelThatIsOnlyWatchedHasNoResult) {
    int results = 0, ends = 0;
    fight->CutSceneLevelEnded.Add(fight, [&] { ++ends; });
    Brimwick::Events::Slot slot{GlobalNotifier::Instance()};
    slot.SubscribeOn(BattleEndEvent::Name, {fight, [&](const auto&) { ++results; }});
    for (const bool skips : {false, true}) {
        StartRows(std::string(Road) +
                  "cutscene\naction cutscene -1 0 0 0 0 0 33 0 3\naction cutscene -1 0 0 0 2 0 64 0 0\n"
                  "action luck -2 3 0 0 0 0 1 1");
        Step(1);
        EXPECT_FALSE(HasCards());
        if (skips) Scene().Skip();
        if (skips) Scene().Skip();
        // The second scene action waits two seconds: 1 + 1.1 pass that, while a skip ends the
        // level at once. The two further seconds show that the waiting action doesn't end it once
        // more.
        Step(skips ? 0.1f : 1.1f);
        EXPECT_EQ(ends, skips ? 2 : 1);
        EXPECT_EQ(fight->LuckFromActions(), skips ? 1 : 0) << "who skips twice skips once";
        Step(2);
    }
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(results, 0);
}

TEST_F(CutSceneTest, BubblesFollowUnitsInTheTimeOfTheBattle) {
    StartScene("action chat -2 5 0 0 0 0 1 5 ; 2 UI_YES");
    UnitModel& speaker = fight->UnitsController().CreateNeutral(TypeOf("mino/grunt"), {200, 300}, 0, 5);
    CallScript(5);
    ASSERT_EQ(Shown<ChatBubble>().size(), 1);
    const Engine::SceneObject& bubble = Shown<ChatBubble>()[0]->Object();
    EXPECT_EQ(Shown<ChatBubble>()[0]->Part<Engine::Label>("Text").Text(), "Yes");
    const float x = bubble.Position().x;
    speaker.SetLevelPosition({300, 300});
    Step(1);
    EXPECT_GT(bubble.Position().x, x + 100);

    fight->PauseBattle();
    // Three seconds of paused time don't count. In battle time the bubble is still there after 1 +
    // 1.3 seconds and gone after 2.6.
    for (int i = 0; i < 10; ++i) app.Step(0.3f);
    EXPECT_EQ(Shown<ChatBubble>().size(), 1);
    fight->UnpauseBattle();
    const Vec2 last(bubble.Position());
    speaker.Despawn();
    Step(1.3f);
    ASSERT_EQ(Shown<ChatBubble>().size(), 1);
    EXPECT_EQ(Vec2(bubble.Position()), last) << "the speaker has gone";
    Step(0.3f);
    EXPECT_TRUE(Shown<ChatBubble>().empty());

    fight->UnitsController().CreateNeutral(TypeOf("mino/grunt"), {200, 300}, 0, 5);
    CallScript(5);
    fight->ResetLevelForBattleRestart();
    Step();
    EXPECT_TRUE(Shown<ChatBubble>().empty());
}

}  // namespace
}  // namespace Qarn
