/*
 * Drives the screen manager with states that write down each call they get, and compares that
 * record with the expected order. The fixture writes a small content folder with scenes and one
 * popup, so real scene loading, the loading overlay and popups take part. A move between screens
 * of the loaded scene is complete when the call returns, while a move that changes the scene needs
 * frames and therefore Wait. Through the map of states a test can hold back a screen's loading or
 * ask for another move while one is being entered.
 */
#include "screens/GameStateManager.h"

#include <gmock/gmock.h>

#include <random>

#include "engine/base/Chance.h"
#include "engine/input/Touches.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shell/input/EscManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::IsEmpty;
using enum GameStateId;

class GameStateManagerTest : public testing::Test {
protected:
    // Logs its calls, and goes back with the back key.
    class LoggingState final : public GameState, public IEscProcessor {
    public:
        // The states share one log by reference, so the entries show the order of calls across
        // screens, not only within one.
        LoggingState(GameStateId id, std::vector<std::string>& log) : GameState(id), log_(log) {}

        void LoadAssets() override { Log("LoadAssets"); }
        Engine::Promise<> LoadAssetsAsync() override { return loading; }
        void UnloadAssets() override { Log("UnloadAssets"); }
        void ObtainData(const std::shared_ptr<IGameStateData>&) override { Log("ObtainData"); }
        void Enter() override {
            // Logged before the hook runs, so that calls caused by a move from inside the hook
            // come after this entry.
            Log("Enter");
            if (entered) entered();
        }
        void Restore() override { Log("Restore"); }
        void Appear() override { Log("Appear"); }
        void Disappear() override { Log("Disappear"); }
        void Exit() override { Log("Exit"); }
        void ProcessLoadedStateScene(Engine::Scene& scene) override { Log("Loaded " + scene.Name()); }
        void ProcessUnloadedStateScene(Engine::Scene& scene) override { Log("Unloaded " + scene.Name()); }
        void HandleEscKey() override { GameManager::Instance()->Back(); }

        // Resolved by default, so loading does not delay a move. A test that puts an unresolved
        // promise here keeps the move waiting after LoadAssets until it resolves it.
        Engine::Promise<> loading = Engine::Promise<>::Resolved();
        // Runs inside Enter, while the manager is still in the middle of the move.
        std::function<void()> entered;

    private:
        void Log(const std::string& call) { log_.push_back(std::string(Engine::Enum::Name(StateId())) + " " + call); }
        std::vector<std::string>& log_;
    };

    // The files are written before Bootstrap is loaded from the folder, and the states are added
    // after it, because the GameManager they go to is a node of that scene.
    GameStateManagerTest() {
        content.Write("hints/hints.txt", "");
        content.Write("effect/effect.txt", "");
        content.Write("scenes/Bootstrap.xml", R"(
            <scene>
              <node name="Managers"><GameManager/><PanelsManager/><PopupManager persistentPopupsHolder="Popups"/><node name="Popups"/></node>
              <node name="LoadingOverlay"><LoadingOverlay overlayRoot="Fade" overlayCanvasGroup="Fade"/>
                <node name="Fade" active="false"><Canvas/><CanvasGroup/></node>
              </node>
            </scene>)");
        content.Write("templates/Prefabs/UI/PopupsSystem/Popups/InboxPopup.xml",
                      "<template><CanvasGroup/><TextMessagePopup/></template>");
        for (const char* scene : {"Lobby", "Battle", "Reload"}) {
            content.Write(fmt::format("scenes/{}.xml", scene), R"(
                <scene>
                  <node name="Root"><SceneObjectsHolder uiStandardLayer="Camera"/>
                    <node name="Camera"><Camera/><TouchLayer/></node>
                  </node>
                </scene>)");
        }
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        for (const GameStateId id : {Reload, Dashboard, Battle, Quests, Missions, WorldMap, Cards, AvatarView}) {
            // The manager takes ownership. The map keeps a plain pointer, taken before the move
            // empties the unique_ptr, so that tests can still reach the state.
            auto state = std::make_unique<LoggingState>(id, log);
            states[id] = state.get();
            Manager().AddState(std::move(state));
        }
    }

    static GameStateManager& Manager() { return *GameManager::Instance()->GameStateManager(); }
    static GameStateId Current() { return Manager().CurrentGameState().StateId(); }

    void Wait(float seconds = 2) {
        for (float time = 0; time < seconds; time += 0.1f) app.Step(0.1f);
    }
    // Clears the log after the move, so that a test sees only the calls that follow. Use the
    // manager's own GoTo where the calls of the move matter.
    void GoTo(GameStateId id) {
        Manager().GoTo(id);
        Wait();
        log.clear();
    }
    // The manager turns touches off during a scene change. If a move ended without turning them on
    // again, the player would be stuck, so tests check this after failures and interruptions too.
    static bool CanTouch() {
        return Engine::Scenes::Active().Find<Engine::TouchLayer>(Engine::Search::All)->IsEnabled();
    }

    // Declared before the app, which takes its path; members are destroyed in reverse order, so
    // the folder also outlives the app.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    std::vector<std::string> log;
    std::map<GameStateId, LoggingState*> states;
};

TEST_F(GameStateManagerTest, SwitchesScenesBehindTheLoadingScreen) {
    Manager().GoTo(Quests);
    Wait();
    EXPECT_EQ(Manager().GetPreviousGamestateId(), std::nullopt) << "there is no way back to the start of the game";
    UI::OpenPopup("InboxPopup");
    // The events go to the same log as the state calls, so their order relative to each other is
    // checked as well.
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    for (std::string_view event : {LoadingScreenTransitionStartedEvent::Name, GameStateSceneLoadedEvent::Name,
                                   TransitionFinishedEvent::Name, LoadingScreenTransitionFinishedEvent::Name}) {
        slot.SubscribeOn(event, [this](const auto& event) { log.emplace_back(event.ID()); });
    }
    log.clear();
    // An unresolved promise stops the move behind the loading screen, which makes its two halves
    // visible separately.
    states[Battle]->loading = {};
    Manager().GoTo(Battle, std::make_shared<IGameStateData>());
    Wait();
    EXPECT_EQ(UI::PopupManager::Instance()->OpenedPopupsCount(), 0);
    EXPECT_FALSE(CanTouch());
    // Cards and AvatarView are told of both scenes but not asked to unload their assets: they can
    // be shown in either one. Reload is told of neither. The new screen gets its data before it
    // loads its assets, and it is not entered yet.
    EXPECT_THAT(
        log,
        ElementsAre("Quests Disappear", "LoadingScreenTransitionStarted", "Quests Exit", "Dashboard UnloadAssets",
                    "WorldMap UnloadAssets", "Quests UnloadAssets", "Missions UnloadAssets", "Dashboard Unloaded Lobby",
                    "Quests Unloaded Lobby", "Missions Unloaded Lobby", "WorldMap Unloaded Lobby",
                    "Cards Unloaded Lobby", "AvatarView Unloaded Lobby", "Battle Loaded Battle", "Cards Loaded Battle",
                    "AvatarView Loaded Battle", "GameStateSceneLoadedEvent", "Battle ObtainData", "Battle LoadAssets"));
    log.clear();
    // Only now is the screen entered, and touches come back. Battle Appear follows
    // TransitionFinished, while the overlay's own end comes last.
    states[Battle]->loading.Resolve();
    Wait();
    EXPECT_TRUE(CanTouch());
    EXPECT_THAT(log, ElementsAre("Battle Enter", "Battle Restore", "TransitionFinished", "Battle Appear",
                                 "LoadingScreenTransitionFinished"));
}

TEST_F(GameStateManagerTest, ScreensOfOneSceneChangeAtOnce) {
    GoTo(Dashboard);
    Manager().GoTo(Dashboard);
    Manager().GoTo(Bootstrap);
    Manager().GoTo(ClanQuests);
    EXPECT_THAT(log, IsEmpty()) << "the first is there already, and the others can't be entered";
    Manager().GoTo(Quests);
    EXPECT_THAT(
        log, ElementsAre("Dashboard Disappear", "Dashboard Exit", "Quests Enter", "Quests Restore", "Quests Appear"));
    Manager().GoTo(Cards);
    // The history holds Dashboard, then Quests, then the current Cards. Only the screen directly
    // before takes the data, so asking for Dashboard changes nothing, although it is further back
    // in the history.
    Manager().BackWithData(std::make_shared<IGameStateData>(), Dashboard);
    EXPECT_EQ(Current(), Cards);
    log.clear();
    Manager().BackWithData(std::make_shared<IGameStateData>(), Quests);
    EXPECT_THAT(log, ElementsAre("Cards Disappear", "Cards Exit", "Quests ObtainData", "Quests Enter", "Quests Restore",
                                 "Quests Appear"));
    // The flag can still be read after the move has ended.
    EXPECT_TRUE(Manager().HasTransitionFlag(TransitionFlag::Back));
}

TEST_F(GameStateManagerTest, TheShownScreenGetsWhatThePlayerAsksForNext) {
    const auto data = std::make_shared<IGameStateData>();
    GoTo(Dashboard);
    Manager().GoTo(Quests);
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    UI::OpenPopup("InboxPopup");
    log.clear();
    Manager().GoTo(Quests, data);
    // A move to the shown screen does nothing without data, but with data the screen is entered
    // again. It never leaves the display, so Disappear and Appear are missing.
    EXPECT_THAT(log, ElementsAre("Quests Exit", "Quests ObtainData", "Quests Enter", "Quests Restore"));
    EXPECT_FALSE(popups.IsPopupVisible()) << "it would hide what the player has asked for";
    // Entering Quests again must not add it to the history, or going back would lead to the same
    // screen.
    EXPECT_EQ(Manager().GetPreviousGamestateId(), Dashboard);

    log.clear();
    // The second call comes while the scene changes. If it were kept as a next move, Battle would
    // be entered again with the data and ObtainData would be logged twice.
    for (int tap = 0; tap < 2; ++tap) Manager().GoTo(Battle, data);
    Wait(3);
    EXPECT_EQ(std::ranges::count(log, "Battle ObtainData"), 1) << "a double tap";
}

TEST_F(GameStateManagerTest, TheLastMoveAskedForDuringAnotherOneFollowsIt) {
    GoTo(Dashboard);
    // Both moves are asked for while Quests is being entered. One request is kept, so Missions
    // replaces Cards, which is never shown, and Quests is finished first and stays in the history.
    states[Quests]->entered = [] {
        Manager().GoTo(Cards);
        Manager().GoTo(Missions);
    };
    Manager().GoTo(Quests);
    EXPECT_EQ(Current(), Missions);
    EXPECT_EQ(Manager().GetPreviousGamestateId(), Quests);

    Manager().GoTo(Battle);
    // Back arrives during the scene change to Battle. That move is completed and then undone,
    // which means two scene changes and a longer wait.
    Manager().Back();
    Wait(3);
    EXPECT_EQ(Current(), Missions);
    EXPECT_TRUE(CanTouch());
}

TEST_F(GameStateManagerTest, GoesBackIfASceneCannotBeLoaded) {
    const Engine::CapturedLog errors;
    GoTo(Dashboard);
    // Replaces the good file from the constructor. The battle scene has not been loaded yet, so
    // the manager meets the broken text on this first move.
    content.Write("scenes/Battle.xml", "<scene");
    GoTo(Battle);
    EXPECT_EQ(Current(), Dashboard);
    EXPECT_TRUE(CanTouch());
}

TEST_F(GameStateManagerTest, ABattleLeavesTheHistoryWithItsScene) {
    GoTo(Dashboard);
    GoTo(Battle);
    // Cards can be shown while the battle's scene stays loaded, so Battle remains behind it in the
    // history.
    GoTo(Cards);
    EXPECT_EQ(Manager().GetPreviousGamestateId(), Battle);
    // Quests needs the Lobby scene. The battle's scene goes, and Battle goes from the history with
    // it, which leaves Dashboard, Cards and Quests.
    GoTo(Quests);
    EXPECT_EQ(Manager().GetPreviousGamestateId(), Cards);
    Manager().Back();
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_EQ(Current(), Dashboard);
}

TEST_F(GameStateManagerTest, TheWayBackToAScreenWithoutASceneLeavesTheBattle) {
    GoTo(Dashboard);
    GoTo(Cards);
    GoTo(Battle);
    // The second round starts from Cards, where the first one ended, and shows that the history is
    // the same as before.
    for (int i = 0; i < 2; ++i) {
        Manager().GoTo(AvatarView);
        EXPECT_TRUE(Engine::Scenes::Find("Battle")) << "the battle waits";
        Manager().Back();
        EXPECT_EQ(Current(), Battle);
        // Cards could be shown over the battle, but going back from Battle means leaving it, so
        // the Lobby is loaded for it.
        Manager().Back();
        Wait();
        EXPECT_EQ(Current(), Cards);
        EXPECT_EQ(Engine::Scenes::Active().Name(), "Lobby");
        // Cleared so that the LoadAssets found below can only come from the new battle.
        log.clear();
        Manager().GoTo(Battle);
        Wait();
        EXPECT_THAT(log, testing::Contains("Battle LoadAssets")) << "the next battle is a new one";
    }
}

TEST_F(GameStateManagerTest, CanStartDeepInTheLobby) {
    // These calls write a history as if the player had walked from Bootstrap over Dashboard to
    // Quests. No screen is entered, so Bootstrap stays the current one until the real move to
    // WorldMap.
    Manager().MimicGoTo(Bootstrap, Dashboard);
    Manager().MimicGoTo(Dashboard, Quests);
    Manager().MimicStateExit(Quests);
    EXPECT_EQ(Current(), Bootstrap);
    GoTo(WorldMap);
    EscManager& escManager = *GameManager::Instance()->EscManager();
    escManager.ProcessEsc();
    EXPECT_EQ(Current(), Quests);
    Manager().GoTo(WorldMap);
    Wait();
    // Skips Quests, which lies between, and drops it from the history. Nothing is left behind
    // Dashboard, as Bootstrap is no place to go back to.
    Manager().BackUpToState(Dashboard);
    EXPECT_EQ(Current(), Dashboard);
    EXPECT_EQ(Manager().GetPreviousGamestateId(), std::nullopt);
}

// Moves, popups and the back key come at any time, also during a move.
TEST_F(GameStateManagerTest, HundredsOfRandomMovesLeaveEverythingRight) {
    constexpr GameStateId Ids[] = {Dashboard, Battle, Quests, Missions, WorldMap, Cards, Reload};
    EscManager& escManager = *GameManager::Instance()->EscManager();
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    GoTo(Dashboard);
    for (int seed = 0; seed < 10; ++seed) {
        // The standard fixes the sequence of mt19937 for a seed, so the seed printed by a failed
        // check is enough to repeat its moves, provided the earlier seeds run first.
        std::mt19937 random(static_cast<unsigned>(seed));
        for (int i = 0; i < 100; ++i) {
            // Drawn even where the action does not use it. Values 4 and 5 below both fall to GoTo,
            // which makes it a third of the actions.
            const GameStateId id = Ids[random() % std::size(Ids)];
            switch (random() % 6) {
                case 0:
                    Manager().Back();
                    break;
                case 1:
                    Manager().BackUpToState(id);
                    break;
                case 2:
                    escManager.ProcessEsc();
                    break;
                case 3:
                    UI::OpenPopup("InboxPopup");
                    break;
                default:
                    Manager().GoTo(id);
                    break;
            }
            // At most 11 frames, or 1.1 seconds, and often none, so that many actions fall into a
            // move that is still under way.
            for (auto frames = random() % 12; frames > 0; --frames) app.Step(0.1f);
        }
        Wait(5);
        ASSERT_TRUE(CanTouch()) << seed;
        // A popup left open could take a press of the back key, and the walk below expects one
        // screen for each press.
        popups.CloseAllPopupsInstantly();

        // The back key leads through the history, without a screen twice, and then does nothing.
        std::vector<GameStateId> wayBack = {Current()};
        while (const auto previous = Manager().GetPreviousGamestateId()) {
            escManager.ProcessEsc();
            Wait();
            ASSERT_EQ(Current(), previous) << seed;
            wayBack.push_back(*previous);
            // Ends the loop if the history ever ran in a circle: with seven ids the walk may hold
            // eight entries at most.
            ASSERT_LE(wayBack.size(), std::size(Ids) + 1) << seed;
        }
        escManager.ProcessEsc();
        Wait();
        ASSERT_EQ(Current(), wayBack.back()) << seed;
    }
}

}  // namespace
}  // namespace Qarn
