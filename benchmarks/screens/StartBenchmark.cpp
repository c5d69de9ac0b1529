#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/draw/Sprite.h"
#include "engine/platform/MainLoop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "framework/events/Slot.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// As the program does it: until the first screen answers to touches.
void Start(const std::string& playerFolder) {
    Engine::App app({.playerFolder = playerFolder});
    Engine::Sprite::LoadSheet("ui");
    Engine::Window window({.offScreen = true});
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(TransitionFinishedEvent::Name, [](const Brimwick::Events::Event&) { Engine::App::Quit(); });
    Engine::Scenes::Load("Startup");
    Engine::MainLoop::Run(app, &window, {});
}

// At 60 frames a second. Should take less than 500 ms: for new players, who begin with a battle, and for those who come
// back. Without a GPU, drawing takes a good part of it.
void StartGame(benchmark::State& state) {
    const Engine::TemporaryFolder folder;
    if (state.range(0) != 0) Start(folder.Path());
    for (auto _ : state) Start(folder.Path());
}
BENCHMARK(StartGame)->ArgName("again")->Arg(0)->Arg(1)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
