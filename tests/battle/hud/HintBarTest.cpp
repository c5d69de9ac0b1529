/*
 * Builds a small battle scene from templates and clips written to a temporary folder, then checks
 * the hint icons of the battle and the hint box of the loading screen. A tapped icon opens a popup
 * and pauses the battle, and closing the popup resumes it once its clip has called back. The names
 * in the templates, clips and rows have to match one another, as the parts find each other by
 * them. Time passes through app.Step alone.
 */
#include <gmock/gmock.h>

#include "battle/hub/FightController.h"
#include "battle/hud/hints/HintBarController.h"
#include "engine/App.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/hints/HintManager.h"
#include "levels/hints/LoadingScreenHint.h"
#include "shell/GameManager.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

// The names Open and Close of the states match the clips written below, whose events tell the
// popup that its animation has finished.
constexpr const char* Popup = R"(
    <template>
      <CanvasGroup/><Animator states="Open: Open, Close: Close"/><MecanimPopupAnimEngine/>
      <HintPanelPopup/>
      <node name="Close"><Button/></node><node name="Picture"><Image/></node><node name="Text"><Label/></node>
    </template>)";
constexpr const char* BarHint = R"(
    <template><CanvasGroup/><Animator><states for="Appear" clip="Appear" starts="true"/><states for="ScaleFadeOut" clip="Fade"/></Animator><AnimationCallBackHelper/><Button/>
      <GameBarHint button="." animator="." animationCallBackHelper="."/></template>)";
// The bar is its own parent for the icons, so the children of the Bar node are exactly the hints
// shown.
constexpr const char* Battle = R"(
    <template>
      <node name="Managers"><GameManager/><PopupManager persistentPopupsHolder="Holder"/><node name="Holder"><Canvas/></node></node>
      <node name="Fight"><FightController hintBarController="Bar"/>
        <node name="Bar"><Canvas/><HintBarController gameBarHintPrefab="BarHint" topRightBarParent="."/></node>
      </node>
      <node name="Loading">
        <LoadingScreenHint attributeSpriteSheet="art" crystalsSprite="art/crystals" hintBox="Box" loadingText="Caption"
                           iconParent="Icon" iconImage="Icon" hintsText="Text"/>
        <node name="Caption"/><node name="Box"><node name="Icon"><Image/></node><node name="Text"><Label/><LocRichText/></node></node>
      </node>
    </template>)";

class HintBarTest : public testing::Test {
protected:
    HintBarTest() {
        // Three cases: a hint that is never obsolete, one with the limit 29 and no attribute, and
        // one with the limit 30.
        content.Write("hints/hints.txt",
                      "hint mana attribute wolf text HINT_MANA\nhint old obsolete 29 text OLD\n"
                      "hint resurrect attribute wolf obsolete 30 text HINT_RESURRECT\n");
        content.Write("effect/effect.txt", "");
        content.Write("art.txt",
                      "page art.texture 8 8\ncrystals 0 0 4 4 4 4 0 0 0.5 0.5 1 0 0 0 0\n"
                      "wolf 4 0 4 4 4 4 0 0 0.5 0.5 1 0 0 0 0\n");
        content.Write("clips/Open.xml", Clip("MecanimPopupAnimEngine.HandleOpenAnimationEvent"));
        content.Write("clips/Close.xml", Clip("MecanimPopupAnimEngine.HandleCloseAnimationEvent"));
        content.Write("clips/Appear.xml", "<clip><node scale='0: 0, 0.2: 1'/></clip>");
        content.Write("clips/Fade.xml", Clip("AnimationCallBackHelper.AnimationFinished"));
        content.Write("templates/Prefabs/UI/PopupsSystem/Popups/HintPanelPopup.xml", Popup);
        content.Write("templates/BarHint.xml", BarHint);
        content.Write("templates/Battle.xml", Battle);
        // Comes after the files are written, since the template and what it refers to are read
        // from the folder.
        battle = &Engine::Instantiate(Engine::Template::Require("Battle"));
        bar = &battle->Part<HintBarController>("Fight/Bar");
    }
    static std::string Clip(const char* event) {
        // A clip with a single event at 0.2 seconds, which calls the given method.
        return fmt::format("<clip><event time='0.2' call='{}'/></clip>", event);
    }
    static const Hint& HintOf(const char* id) { return *GameManager::Instance()->HintManager()->GetHintById(id); }
    void StepHalfSecond() {
        // Runs past the event at 0.2 seconds, in several frames so that what the event sets off
        // can follow in the next ones.
        for (int i = 0; i < 5; ++i) app.Step(0.1f);
    }

    Engine::TemporaryFolder content;
    // Declared after the folder, because it is constructed with its path and must be destroyed
    // before the folder is.
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::SceneObject* battle;
    HintBarController* bar;
};

TEST_F(HintBarTest, TappingAnIconPausesTheBattleUntilTheHintIsClosed) {
    bar->ShowHint(HintOf("mana"));
    bar->ShowHint(HintOf("old"));
    // Refers to the live list of children, so its size and first entry change as icons leave.
    const auto& icons = bar->Object().Children();
    icons[0]->Require<Engine::Button>().Clicked();
    EXPECT_TRUE(FightController::Instance()->BattlePaused());
    const Engine::SceneObject& panel = *UI::PopupManager::Instance()->GetPopupsHolder().Children().at(0);
    EXPECT_EQ(panel.Part<Engine::Label>("Text").Text(), "HINT_MANA");
    StepHalfSecond();
    // The tapped icon has gone and the other one has moved up, so icons[0] is the hint old from
    // here on.
    EXPECT_EQ(icons.size(), 1);

    panel.Part<Engine::Button>("Close").Clicked();
    // The battle goes on after the closing clip has sent its event, not at the click itself.
    StepHalfSecond();
    EXPECT_FALSE(FightController::Instance()->BattlePaused());

    FightController::Instance()->HandleFightStateExit();
    icons[0]->Require<Engine::Button>().Clicked();
    EXPECT_FALSE(FightController::Instance()->BattlePaused()) << "the battle has ended";

    bar->ResetBattle();
    app.Step(0.1f);
    EXPECT_THAT(icons, testing::IsEmpty());
}

TEST_F(HintBarTest, TheLoadingScreenShowsKnownHintsThatArentObsolete) {
    auto& loading = battle->Part<LoadingScreenHint>("Loading");
    const Engine::SceneObject& box = *battle->Find("Loading/Box");
    const auto& image = box.Part<Engine::Image>("Icon");
    // Without any hint the box is hidden and the caption stands alone.
    loading.Init({}, 0, true);
    EXPECT_FALSE(box.IsActive());
    EXPECT_TRUE(battle->Find("Loading/Caption")->IsActive());

    // The limit itself still counts as valid: at 30 the hint with the limit 30 is shown and the
    // one with 29 is left out.
    loading.Init({"old", "resurrect"}, 30, false);  // the old one is obsolete
    EXPECT_TRUE(box.IsActive());
    EXPECT_EQ(box.Part<Engine::Label>("Text").Text(), "HINT_RESURRECT");
    // Its row names wolf just as the row of mana does, yet this hint is shown with the crystals.
    EXPECT_EQ(image.GetSprite()->name, "crystals");

    loading.Init({"old", "mana"}, 40, false);
    EXPECT_EQ(image.GetSprite()->name, "wolf");
    // At 29 the old hint is still valid. It has no attribute, so the box opens with its icon
    // hidden.
    loading.Init({"old"}, 29, false);
    EXPECT_TRUE(box.IsActive());
    EXPECT_FALSE(image.Object().IsActive());
}

}  // namespace
}  // namespace Qarn
