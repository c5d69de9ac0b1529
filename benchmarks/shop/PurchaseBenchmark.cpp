/*
 * Measures the computing time of a purchase and of the regular check of the chests. Both
 * benchmarks build a Game, which puts the managers together by hand, loads a save and fills it
 * with progress on many maps. The purchase is stepped until its promise settles, and only the
 * processor time of the calling thread is added up. The check of the chests uses the library's
 * usual timing.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "cards/chests/ChestManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/services/StoreStandIn.h"
#include "map/InvasionManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "network/ServerConnection.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/purchases/IAPManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

// A player who has played for years, with the game's configuration and its own server, but without screens.
struct Game {
    Game() {
        game.LibraryManager.Build();
        const GameConfigs::LibraryManager& configuration = *game.LibraryManager();
        // The configuration must be loaded before the managers below are built from it. The
        // reference above can be taken earlier, since it only names the object.
        Engine::Await(app, game.LibraryManager()->Load());
        game.FuseEvolveCardLibrary.Build(configuration.FuseEvolveCardsData(),
                                         configuration.MaterialData().MaterialDescriptorData());
        game.InvasionManager.Build(configuration.InvasionsData());
        // The managers of the save and of the pings both receive this connection, so it has to be
        // built before them.
        game.ApiServer.Build(ServerConnection::To("", configuration));
        game.PlayerSaveManager.Build(*game.ApiServer(), configuration.DefaultPlayerSaveData());
        game.PingManager.Build(*game.ApiServer(), game);
        game.IAPManager.Build(game);
        GameManager::SetPlayerSave(Engine::Await(app, game.PlayerSaveManager()->GetPlayerSave()));
        game.PingManager()->Initialize();
        // Frames go by until a ping has succeeded; the benchmarks start with a connection that
        // works.
        Engine::StepWhile(app, [this] { return !game.PingManager()->IsLastPingSucceeded(); });

        // 66 maps with 30 nodes each give 1,980 records, which make the save as large as that of a
        // long game.
        constexpr int Maps = 66, NodesPerMap = 30;
        for (int map = 0; map < Maps; ++map) {
            WorldProgress& world = GameManager::PlayerSave()
                                       ->GetCampaignModeProgress()
                                       .GetOrCreateCampaignProgress("campaign_" + std::to_string(map))
                                       .worldProgress;
            for (int node = 0; node < NodesPerMap; ++node) {
                MapNodeProgress& progress = world.GetOrCreateMapNodeProgress(node);
                progress.SetIsShown(true);
                progress.SetIsPassed(true);
                progress.SetStarsEarned(3);
                progress.IncrementPlayCount();
            }
        }
    }

    Engine::App app;
    Engine::Store& store = Engine::Store::Install<Engine::StoreStandIn>();
    GameManager& game = Engine::SceneObject::Create().Add<GameManager>();
};

// Returns for how long this thread has computed.
double ComputedSeconds() {
    timespec time{};
    // This clock stands still while the thread sleeps and leaves out the work of other threads.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    // Two seconds and 500,000,000 nanoseconds become 2.5.
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// What a purchase takes from the frames. Most of it is the store of the save. Should be less than 2 ms.
void Purchase(benchmark::State& state) {
    Game player;
    Engine::Await(player.app, player.game.IAPManager()->Start());
    for (auto _ : state) {
        double start = ComputedSeconds();
        const Engine::Promise<> purchase = player.game.IAPManager()->Purchase("gems_100");
        // The first share is the call itself. The loop adds the share of each step until the
        // purchase has settled.
        double seconds = ComputedSeconds() - start;
        while (!purchase.IsSettled()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // doesn't count
            start = ComputedSeconds();
            player.app.Step(0.001f);
            seconds += ComputedSeconds() - start;
        }
        // With UseManualTime the library takes this value, in seconds, in place of its own clock.
        state.SetIterationTime(seconds);
    }
    state.counters["size"] = static_cast<double>(PrintJson(GameManager::PlayerSave()->Save()).size());
    // Shows beside the times that the purchases really reached the save.
    state.counters["bought"] = GameManager::PlayerSave()->GetPlayerTracker().PurchaseCount("gems_100");
}
// The number of iterations is fixed because the library would otherwise repeat until the computed
// time alone filled its minimum, and the sleeping in between would make that long.
BENCHMARK(Purchase)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(100);

// Takes place each second. Should be less than 50 us.
void CheckChests(benchmark::State& state) {
    Game player;
    GameManager::PlayerSave()->GetAvatarSaveData().SetAvatarLevel(30);
    ChestManager chests(player.game);
    for (auto _ : state) chests.UpdateChests(ChestGeneratorType::STARS);
}
BENCHMARK(CheckChests)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
