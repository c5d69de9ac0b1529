/*
 * Tests how lobby screens follow each other: which scene they appear in, what becomes of their
 * popups and data, and where the way back leads. The fixture writes a small set of scenes and
 * templates into a temporary folder, loads the Bootstrap scene from it and goes to the dashboard.
 * All screens use the same TestMenu component, which keeps the data it is given, so that a test
 * can look at it. Tests either step the frames after a change, through the helper, or look at the
 * screen right after the call.
 */
#include "screens/LobbyMenuGameState.h"

#include <gmock/gmock.h>

#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "screens/GameStateManager.h"
#include "screens/MenuGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {
namespace {

using enum GameStateId;

// Keeps the last data it was given, and null if there was none.
struct TestMenu final : MenuGameStateController {
    void ObtainData(const std::shared_ptr<IGameStateData>& newData) override { data = newData; }
    std::shared_ptr<IGameStateData> data;
};
// Registers the component, so that the templates below can name it as an element.
ENGINE_COMPONENT(TestMenu);

class LobbyMenuGameStateTest : public testing::Test {
protected:
    // The content has to be written before Bootstrap is loaded, as the scene and the screens come
    // from these files.
    LobbyMenuGameStateTest() {
        content.Write("hints/hints.txt", "");
        content.Write("effect/effect.txt", "");
        content.Write("scenes/Bootstrap.xml", R"(
            <scene>
              <node name="Managers"><GameManager/>
                <PanelsManager topPanelPrefab="TopPanel" bottomButtonsPanelPrefab="BottomPanel"/>
                <PopupManager persistentPopupsHolder="Popups"/><TooltipManager persistentHolder="Popups"/><node name="Popups"/>
              </node>
              <node name="LoadingOverlay"><LoadingOverlay overlayRoot="Fade" overlayCanvasGroup="Fade" animDuration="0"/>
                <node name="Fade" active="false"><Canvas/><CanvasGroup/></node>
              </node>
            </scene>)");
        // The popup has the name of the inbox but only a plain message component, so it needs no
        // inbox.
        content.Write("templates/Prefabs/UI/PopupsSystem/Popups/InboxPopup.xml",
                      "<template><CanvasGroup/><TextMessagePopup/></template>");
        content.Write("templates/TopPanel.xml", R"(
            <template rect="top 100"><TopPanel/>
              <node name="Back"><Button/><node name="Badge"/></node><node name="Title"><Label/></node>
              <node name="Buttons">
                <node name="Attendance"><Button/></node><node name="Inbox"><Button/></node><node name="Settings"><Button/></node>
              </node>
              <node name="Place"><node name="Icon"/></node><node name="Resources"/><node name="Player"/><node name="Vip"/>
            </template>)");
        content.Write("templates/BottomPanel.xml", "<template><BottomButtonsPanel/></template>");
        content.Write("templates/ui/frames/Guard.xml", "<template/>");
        for (const char* scene : {"Lobby", "Battle"}) content.Write(fmt::format("scenes/{}.xml", scene), "<scene/>");
        // The path repeats the name, as in templates/screens/Cards/Cards.xml. Only the dashboard
        // gets panels of its own, the other two share CommonLobby. The string_view makes the
        // comparison one of text and not of pointers.
        for (const char* screen : {"Dashboard", "Quests", "Cards"}) {
            content.Write(fmt::format("templates/screens/{0}/{0}.xml", screen),
                          fmt::format("<template><TestMenu panels='{}'/></template>",
                                      screen == std::string_view("Dashboard") ? "Dashboard" : "CommonLobby"));
        }
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        GoTo(Dashboard);
    }

    static GameStateManager& Manager() { return *GameManager::Instance()->GameStateManager(); }
    // Ten frames of 0.1 seconds give the change of screens one second to finish. A test that
    // passes data, or looks at the moment right after the change, calls the manager itself.
    void GoTo(GameStateId id) {
        Manager().GoTo(id);
        for (int frame = 0; frame < 10; ++frame) app.Step(0.1f);
    }
    // The menu that the player sees.
    static TestMenu& Shown() { return *Engine::Scenes::Active().Find<TestMenu>(); }
    static GameStateId Current() { return Manager().CurrentGameState().StateId(); }

    // Declared before the app, so the folder exists when the app starts and is removed only after
    // the app is gone.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
};

TEST_F(LobbyMenuGameStateTest, PopupsBelongToTheScreenWhereTheyWereOpened) {
    EscManager& escManager = *GameManager::Instance()->EscManager();
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    TestMenu& dashboard = Shown();
    auto& popup = UI::OpenPopup("InboxPopup");
    // The popup hangs below the screen and not below the common holder, so it is hidden and shown
    // together with it.
    EXPECT_EQ(popup.Object().Parent(), &dashboard.Object());

    const auto data = std::make_shared<IGameStateData>();
    // No frame is stepped from here on, so the changes must take effect within the calls.
    Manager().GoTo(Quests, data);
    EXPECT_NE(&Shown(), &dashboard);
    EXPECT_EQ(Shown().data, data);
    // It is only hidden. The first back key must leave the quests and bring it back, and just the
    // second one may close it.
    EXPECT_FALSE(popup.Object().IsActive());
    escManager.ProcessEsc();
    EXPECT_EQ(&Shown(), &dashboard);
    EXPECT_TRUE(popup.Object().IsActive());
    escManager.ProcessEsc();
    EXPECT_EQ(popups.OpenedPopupsCount(), 0) << "the back key closes it now";
    escManager.ProcessEsc();
    EXPECT_EQ(&Shown(), &dashboard) << "there is no way back from the first screen";
}

TEST_F(LobbyMenuGameStateTest, ScreensWithoutASceneAreShownInTheBattle) {
    GoTo(Cards);
    EXPECT_EQ(Engine::Scenes::Active().Name(), "Lobby");
    // The fixture has no battle state, so the test adds a plain one before it goes there.
    Manager().AddState(std::make_unique<GameState>(Battle));
    GoTo(Battle);
    // In the battle no lobby screen is shown, so popups go to the holder that Bootstrap names.
    EXPECT_EQ(UI::PopupManager::Instance()->GetPopupsHolder().Name(), "Popups");
    GoTo(Cards);
    // The same screen was in the Lobby scene before. Now the battle stays loaded behind it.
    EXPECT_EQ(Engine::Scenes::Active().Name(), "Battle");
    // The first button found below the screen is Back of the top panel, and it leads to the battle
    // again.
    Shown().Object().GetInChildren<Engine::Button>()->Tap();
    EXPECT_EQ(Current(), Battle);
}

TEST_F(LobbyMenuGameStateTest, AfterABattleOnlyTheWayBackLeadsToWhatThePlayerHadAskedFor) {
    Manager().AddState(std::make_unique<GameState>(Battle));
    // Steps the frames as GoTo does, so that the screen has changed when the next line looks at
    // it.
    const auto back = [this] {
        Manager().Back();
        for (int frame = 0; frame < 10; ++frame) app.Step(0.1f);
    };
    const auto data = std::make_shared<IGameStateData>();
    // The helper can't pass data, so the manager is called directly.
    Manager().GoTo(Cards, data);
    GoTo(Battle);
    back();
    EXPECT_EQ(Current(), Cards);
    // The way back from the battle gives the screen the same data object again.
    EXPECT_EQ(Shown().data, data);

    // Leaves the cards before the second battle, so the way back from it no longer leads to them.
    // Their data must then be forgotten, and the plain GoTo below must not bring it back.
    back();
    GoTo(Battle);
    back();
    GoTo(Cards);
    EXPECT_EQ(Shown().data, nullptr) << "the player has only tapped the button of the screen";
}

TEST_F(LobbyMenuGameStateTest, ADoubleTapDoesNotReachTheNextScreen) {
    // No frames are stepped, since the guard matters in the moment after the change, when a second
    // tap may still come.
    Manager().GoTo(Quests);
    EXPECT_TRUE(Shown().Part("Guard").IsActive()) << "it would buy what the new screen has there";
    Manager().Back();
    EXPECT_FALSE(Shown().Part("Guard").IsActive()) << "several taps lead back several times";
}

TEST_F(LobbyMenuGameStateTest, AScreenNamesOnlySheetsThatExist) {
    // The line break puts the component on the second line, so the test can tell whether the
    // message names the line of the element and not just the file.
    content.Write("templates/Wrong.xml", "<template>\n<TestMenu sheets='crads'/></template>");
    // The message must hold both the place and the misspelled name, so that the mistake can be
    // found from it alone.
    EXPECT_THAT([] { Instantiate(Engine::Template::Require("Wrong")); },
                testing::ThrowsMessage<std::exception>(
                    testing::AllOf(testing::HasSubstr("Wrong.xml:2"), testing::HasSubstr("crads"))));
}

}  // namespace
}  // namespace Qarn
