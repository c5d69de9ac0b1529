#include "config/LibBackgroundTextureData.h"
#include "levels/scene/LevelBuilder.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <optional>

#include "config/LibraryManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/draw/RendererGroup.h"
#include "engine/draw/gpu/BatchMerger.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "levels/LevelDataLoader.h"
#include "levels/SpriteObjectsData.h"
#include "levels/locations/TestBattleLocation.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"

namespace Qarn {
namespace {

// One of the game's levels, with a window or without.
struct ShippedLevel {
    explicit ShippedLevel(bool hasWindow) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        if (hasWindow) window.emplace(Engine::Window::Options{.width = 1280, .height = 720});
        Engine::Scenes::Load("Bootstrap");
        app.Step(0.01f);
        ResourcesCache::LoadAllTextAssets();
        const GameConfigs::LibraryManager library;
        library.LoadConfigFromJson(
            backgrounds, library.GetConfigFilePath(GameConfigs::LibraryManager::BACKGROUND_TEXTURE_DATA_FILE));
        level = LevelDataLoader::LoadLevel(TestBattleLocation("level/arena_snowfield"), LevelDataLoadMode::Battle);
        holder = &Instantiate(Engine::Template::Require("levels/Battlefield")).Require<LevelLocationHolder>();
        spriteObjects.emplace();
    }
    void Build() {
        const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
        LevelController controller(*holder, assets, false);
        LevelBuilder(assets, *spriteObjects, backgrounds).RenderLevel(*level, *holder, controller);
    }

    Engine::App app;
    std::optional<Engine::Window> window;
    GameConfigs::LibBackgroundTextureData backgrounds;
    std::unique_ptr<LevelData> level;
    LevelLocationHolder* holder = nullptr;
    std::optional<SpriteObjectsData> spriteObjects;
};

// The first time also reads files, and isn't measured. Without a GPU the ground is drawn on all cores. Should take less
// than 0.1 s.
void BuildLevel(benchmark::State& state) {
    ShippedLevel level(state.range(0) != 0);
    level.Build();
    for (auto _ : state) {
        level.Build();
        state.PauseTiming();
        level.app.Step(0.01f);  // frees what was destroyed
        state.ResumeTiming();
    }
}
BENCHMARK(BuildLevel)->ArgName("window")->Arg(0)->Arg(1)->UseRealTime()->Unit(benchmark::kMillisecond);

// The main thread's work in each frame for scenery, of which nothing moves. Should take less than 30 us.
void DrawScenery(benchmark::State& state) {
    ShippedLevel level(true);
    level.Build();
    Engine::Painter painter;
    Engine::BatchMerger merger;
    for (auto _ : state) {
        painter.Clear();
        Engine::RendererList::World().DrawSorted(painter);
        merger.Merge(painter);
    }
    state.counters["sprites"] = static_cast<double>(painter.VertexCount()) / 4;
}
BENCHMARK(DrawScenery)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
