/*
 * Times writing and reading a large player save. MeasureDocument starts an app with a GameManager,
 * builds cards and campaign maps as JSON, loads them into a PlayerSaveData and prints that once to
 * get the text. Two lambdas then decide what an iteration does: one saves the document, the other
 * parses the text and builds a new document from it. The cards go into the library of the
 * GameManager as well as into the save, so the manager has to exist before CreateCards runs.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <string>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {
namespace {

constexpr int Cards = 300, Maps = 40, NodesPerMap = 30;

// Creates a card library with the first cards of the enumeration, each at three rarities, and returns how a player
// saves them.
Json CreateCards() {
    Json bases = Json::Object(), lumps = Json::Array();
    for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
        if (id == CardBaseId::UNDEFINED) continue;
        // A base adds three lumps, so 300 is met exactly after 100 bases. The test is for
        // equality: Cards must stay a multiple of three, or the loop would run on through the
        // whole enumeration.
        if (lumps.Values().size() == Cards) break;
        Json infos = Json::Array();
        for (const char* rarity : {"COMMON", "UNCOMMON", "RARE"}) {
            infos.Append(Json::Object("Rarity", rarity));
            lumps.Append(Json::Object("Base", Engine::Enum::Name(id), "Rarity", rarity, "Rank", 3, "Level", 12, "Dups",
                                      25, "Converts", 20));
        }
        const std::string_view name = Engine::Enum::Name(id);
        bases.Add(name,
                  Json::Object("BaseDescriptor", Json::Object("BaseId", name), "DescriptorInfos", std::move(infos)));
    }
    GameConfigs::LibFuseEvolveCardsData configuration;
    configuration.Load(Json::Object("CardBases", std::move(bases)));
    GameManager::Instance()->FuseEvolveCardLibrary.Build(configuration, GameConfigs::LibMaterialDescriptorsData());
    return lumps;
}

Json CreateMaps() {
    Json maps = Json::Object();
    for (int map = 0; map < Maps; ++map) {
        Json nodes = Json::Object();
        for (int node = 0; node < NodesPerMap; ++node) {
            // The counts agree: 4 won and 2 lost make 6 played. 40 maps of 30 nodes give 1200 of
            // these objects.
            nodes.Add(std::to_string(node), Json::Object("IsShown", true, "IsPassed", true, "WonCount", 4, "LostCount",
                                                         2, "PlayCount", 6, "Stars", 3));
        }
        maps.Add("campaign_" + std::to_string(map),
                 Json::Object("World", Json::Object("Mapnodes", std::move(nodes), "Milestones", Json::Array("5", "10")),
                              "ClaimedPerfectReward", true, "Seen", true));
    }
    return Json::Object("CampaignProgress", std::move(maps));
}

// Measures what `run` does with the save of somebody who has played for years. Should take less than 2 ms.
void MeasureDocument(benchmark::State& state, auto run) {
    Engine::App app;
    NetworkTimeManager::Instance().SetNetworkTimestamp({2024, 5, 1, 12});
    Engine::SceneObject::Create().Add<GameManager>().LibraryManager.Build();
    Json cards = Json::Object("CardLumps", CreateCards());
    PlayerSaveData document(Json::Object("SaveStructureVersion", 1, "Chests", Json::Object(), "Campaigns", CreateMaps(),
                                         "FuseEvolveCards", std::move(cards)));
    // Printed from the loaded document and not from the input, so Read gets text in the form that
    // Save produces.
    const std::string text = PrintJson(document.Save());
    for (auto _ : state) benchmark::DoNotOptimize(run(document, text));
    // Both benchmarks count the size of the printed text, so their rates can be compared, even
    // though Save itself ends at the Json.
    state.SetBytesProcessed(state.iterations() * text.size());
    state.counters["size"] = static_cast<double>(text.size());
}

// The game saves on the main thread, within a frame.
BENCHMARK_CAPTURE(MeasureDocument, Save, [](auto& document, auto&) { return document.Save(); })
    -> Unit(benchmark::kMicrosecond);
// Freeing the parsed Json and the new document falls within the timed iteration too.
BENCHMARK_CAPTURE(MeasureDocument, Read, [](auto&, auto& text) {
    return std::make_unique<PlayerSaveData>(ParseJson(text));
}) -> Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
