#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/platform/MainLoop.h"
#include "engine/scene/Scene.h"
#include "framework/events/Slot.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// From the start of the app until the lobby answers to the touches of a new player, at 60 frames a second. Should take
// less than 500 ms, also if nothing else has run before: --benchmark_filter=StartGame
void StartGame(benchmark::State& state) {
    const Engine::TemporaryFolder folder;
    for (auto _ : state) {
        Engine::App app({.playerFolder = folder.Path()});
        Brimwick::Events::Slot slot(GlobalNotifier::Instance());
        slot.SubscribeOn(TransitionFinishedEvent::Name, [](const Brimwick::Events::Event&) { Engine::App::Quit(); });
        Engine::Scenes::Load("Startup");
        Engine::MainLoop::Run(app, nullptr, {});
    }
}
BENCHMARK(StartGame)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
