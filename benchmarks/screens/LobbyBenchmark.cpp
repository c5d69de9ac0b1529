#include <benchmark/benchmark.h>

#include <memory>

#include "engine/App.h"
#include "screens/GameStateManager.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

// From the first screen to another screen and back, with the frame that shows it. Should take less than 1 ms.
void MoveWithinTheLobby(benchmark::State& state) {
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    GameManager& game = *GameManager::Instance();
    Engine::Await(app, game.LoadPlayer());
    GameStateManager& screens = *game.GameStateManager();
    screens.AddState(std::make_unique<GameState>(GameStateId::Cards));
    screens.GoTo(GameStateId::Campaigns);
    for (int frame = 0; frame < 100; ++frame) app.Step(0.016f);
    for (auto _ : state) {
        screens.GoTo(GameStateId::Cards);
        screens.Back();
        app.Step(0.016f);
    }
}
BENCHMARK(MoveWithinTheLobby)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
