/*
 * Lets a game crash in a process of its own and then checks what it left behind. The child plays
 * into a battle and raises SIGSEGV there; the parent waits for its end, starts the game on the
 * same player folder and reads the report from it. That folder is what connects the two processes,
 * so it belongs to the parent and outlives the child.
 */
#include <gmock/gmock.h>

#include <csignal>
#include <string>

#include "battle/hub/FightController.h"
#include "engine/App.h"
#include "engine/files/PlayerFiles.h"
#include "engine/scene/Scene.h"
#include "engine/services/CrashReportsStandIn.h"
#include "levels/locations/BattleLocation.h"
#include "screens/GameStateManager.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/preparation/LevelPreparationPopup.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"

namespace Qarn {

// Isn't in the anonymous namespace, because the report has only the names of functions that other files can call.
struct CrashingComponent final : Engine::Component {
    // Raises the signal inside the update, so that this function is on the stack when the report
    // is written.
    void OnUpdate(float) override { std::raise(SIGSEGV); }
};

namespace {

using testing::HasSubstr;

// Serves the child on its way to the battle and the parent after the crash, so both start the game
// in the same way.
void EnterLobby(Engine::App& app) {
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::Await(app, GameManager::Instance()->LoadPlayer());
    GameManager::Instance()->ChangeGameState(GameStateId::WorldMap);
    Engine::StepWhile(app, [] { return !Engine::Scenes::FindComponent<WorldMapGameStateController>(); });
}

TEST(CrashReportTest, TellsWhereTheGameWas) {
    Engine::TemporaryFolder player;
    const pid_t game = StartGameProcess([&] {
        std::signal(SIGSEGV, SIG_DFL);  // otherwise the sanitizer reports it
        Engine::App app({.playerFolder = player.Path()});
        EnterLobby(app);
        auto& map = *Engine::Scenes::FindComponent<WorldMapGameStateController>();
        map.HandleMapNodeSelected(*map.GetBattleLocation().MapNode());
        Engine::Scenes::FindComponent<LevelPreparationPopup>()->Play();
        Engine::StepWhile(app, [] { return !Engine::Scenes::FindComponent<BattleDeckController>(); });
        Engine::Scenes::FindComponent<BattleDeckController>()->ToBattle();
        Engine::StepWhile(app, [] { return !FightController::Instance()->BattleInitialized(); });
        // The component crashes in the step that follows, not when it is added. By then the battle
        // is initialized, so the report can name its level.
        Engine::SceneObject::Create().Add<CrashingComponent>();
        app.Step(0.05f);
    });
    // With 0 the status reads as a normal exit, so the check below also fails if waitpid brings
    // nothing.
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGSEGV) << "the report must not hide the crash";

    Engine::App app({.playerFolder = player.Path()});
    const std::string report = Engine::PlayerFiles::Read(Engine::CrashReportsStandIn::File).value_or("");
    EXPECT_THAT(report, HasSubstr("CampaignBattleLocationLevelFilePath: level/first_steps"));
    // The 8 is the length of OnUpdate: mangled names put the length before each part.
    EXPECT_THAT(report, HasSubstr("CrashingComponent8OnUpdate"));
    // A player whose last game crashed must still get into the lobby.
    EnterLobby(app);
}

}  // namespace
}  // namespace Qarn
