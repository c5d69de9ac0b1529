#include <benchmark/benchmark.h>

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "screens/clans/ClansGameStateController.h"
#include "support/ClanGame.h"

namespace Qarn {
namespace {

// A clan whose chat is as long as it gets, with its first frame. Should take less than 8 ms.
void OpenClanChat(benchmark::State& state) {
    constexpr float Frame = 1 / 60.0f;
    ClanGame game;
    for (int i = 0; i < 100; ++i) game.Say("The geese fly south, and " + std::to_string(i) + " stay here.");
    game.Ask();
    auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans")).Require<ClansGameStateController>();
    screen.ShowMenu();
    for (auto _ : state) {
        state.PauseTiming();
        screen.HideMenu();
        game.app.Step(Frame);
        state.ResumeTiming();
        screen.ShowMenu();
        game.app.Step(Frame);
    }
}
BENCHMARK(OpenClanChat)->Unit(benchmark::kMillisecond);

// What the server needs to say that nothing is new. Should take less than 0.1 ms.
void AnswerClanSummary(benchmark::State& state) {
    ClanGame game;
    for (auto _ : state) {
        benchmark::DoNotOptimize(game.friendly->PostToClans("summary", {{"deck_score", "7"}, {"stored_gifts", "0"}}));
    }
}
BENCHMARK(AnswerClanSummary)->Unit(benchmark::kMicrosecond);

// What the game needs to ask, and to read that nothing is new. Should take less than 0.1 ms.
void ReadClanSummary(benchmark::State& state) {
    ClanGame game;
    game.Ask();
    game.connection.repeatsAnswer = true;
    for (auto _ : state) {
        game.Clans().ForceUpdateOfClanInfo();
        game.Clans().Tick(0);
    }
}
BENCHMARK(ReadClanSummary)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
