/*
 * Measures two costs of the world map: building its objects from map data, and a frame in which
 * clouds give way. Both benchmarks start from a LongMap, which writes its road as text rows,
 * parses them and instantiates the map's template. The building benchmark then renders these data
 * into the holder, while the cloud benchmark takes the positions of the nodes from them.
 */
#include <benchmark/benchmark.h>

#include <fmt/format.h>

#include "config/LibWorldMapData.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/draw/Painter.h"
#include "engine/templates/Template.h"
#include "levels/LevelAssetContainer.h"
#include "levels/SpriteObjectsData.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"
#include "screens/worldmap/CloudsController.h"
#include "screens/worldmap/MapCloudView.h"
#include "screens/worldmap/WorldMapLevelBuilder.h"
#include "screens/worldmap/WorldMapLocationHolder.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

constexpr int Nodes = 30;

// A road with thirty battles, and the objects that show it.
struct LongMap {
    LongMap() {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
        std::string rows = "sheet worldmap\n";
        for (int i = 1; i <= Nodes; ++i) {
            // Here i % 5 * 120 means (i % 5) * 120, so node 7 lies at 980, 240. The road climbs
            // from 0 to 480 and drops back at each fifth node.
            rows += fmt::format("mapnode {} {} {} level 0 160 // first_steps\n", i * 140, i % 5 * 120, i);
            // The first node has none before it. For i = 2 the edge leads from node 1 at 140, 120
            // to node 2 at 280, 240.
            if (i > 1)
                rows += fmt::format("mapedge {} {} {} {} 0 {} {} 0\n", i - 1, i, (i - 1) * 140, (i - 1) % 5 * 120,
                                    i * 140, i % 5 * 120);
        }
        ZothgridFileParser::Parse(rows, map, "map");
        holder = &Instantiate(
            Engine::TemplateOf<WorldMapLocationHolder>(Engine::Template::Require("screens/WorldMap/World")));
    }

    Engine::App app;
    WorldMapData map;
    // A const LongMap still hands out a holder that can be changed, because const ends at the
    // pointer. The benchmarks rely on that.
    WorldMapLocationHolder* holder;
};

// Should take less than 8 ms.
void BuildWorldMap(benchmark::State& state) {
    const LongMap game;
    const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
    const SpriteObjectsData spriteObjects;
    for (auto _ : state) {
        LevelController controller(*game.holder, assets, false);
        WorldMapLevelBuilder(assets, spriteObjects).RenderLevel(game.map, *game.holder, controller);
    }
}
BENCHMARK(BuildWorldMap)->Unit(benchmark::kMillisecond);

// Frames in which clouds are eaten around one node after the other. Should take less than 0.5 ms.
void CloudsDrawBack(benchmark::State& state) {
    const LongMap game;
    const auto& configuration = GameManager::Instance()->LibraryManager()->WorldMapData();
    MapCloudView& view = *game.holder->Object().GetInChildren<MapCloudView>();
    CloudsController clouds;
    Engine::Painter painter;
    // Starts at the end, so that the first iteration already sets up the clouds.
    int node = Nodes;
    for (auto _ : state) {
        if (node == Nodes) {
            clouds.Init({{-300, -300}, {Nodes * 140 + 300, 900}}, {64, 48});
            node = 0;
        }
        // Uses the indices 0 to 29. After the last one node equals Nodes, and the next iteration
        // covers the map again; that Init is timed too, once in thirty frames.
        clouds.ClearPoint(game.map.MapNodes()[static_cast<std::size_t>(node++)].pos, 160, true);
        if (clouds.UpdateTick(CloudsController::MUNCH_ANIMATE_TIMER)) view.Redraw(clouds, configuration);
        painter.Clear();
        view.Draw(painter);
    }
}
BENCHMARK(CloudsDrawBack)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
