/*
 * Times the inventory and the card collection on a screen of 2400 by 1080. Every benchmark builds
 * its own Collection, which loads the game, gives the player cards, shows them in a grid and runs
 * one frame, all before the measured loop. The benchmarks then work the screens through their
 * parts and call app.Step where a frame belongs to the measurement. Where an iteration must first
 * restore the starting state, it does so with the timer paused.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Toggle.h"
#include "save/PlayerSaveData.h"
#include "screens/cards/CardGrid.h"
#include "screens/cards/CardsGameStateController.h"
#include "screens/cards/InventoryGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

constexpr float Frame = 1 / 60.0f;

// The collection with 300 cards. There are fewer in the game, so that some are shown several times.
class Collection {
public:
    Collection() {
        Engine::Screen::Set(2400, 1080);
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
        auto& save = GameManager::PlayerSave()->GetFuseEvolveCardSaveData();
        for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
            save.AddFuseEvolveCards(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardsOfRarity(rarity));
        }
        // Goes through the lumps again until there are enough: 120 of them would take three
        // passes, and the 360 pointers are then cut to 300. This needs at least one lump to end.
        // The pointers lead into the save, which must keep its lumps while the grid shows them.
        while (cards.size() < 300) {
            for (const auto& [ident, lump] : save.GetAllLumps()) cards.push_back(&lump);
        }
        cards.resize(300);
        screen = &Instantiate(Engine::Template::Require("screens/Cards/Cards")).Require<CardsGameStateController>();
        screen->ShowMenu();
        screen->Part<CardGrid>("Cards").SetCards(cards);
        app.Step(Frame);
    }

    Engine::App app;
    CardsGameStateController* screen = nullptr;
    std::vector<const FuseEvolveCardSaveLump*> cards;
};

// A page with 64 materials, with its first frame. Should take less than 10 ms.
void OpenInventoryPage(benchmark::State& state) {
    Collection collection;
    const auto& materials = GameManager::Instance()->LibraryManager()->MaterialData().MaterialDescriptorData();
    for (const MaterialDescriptor* material : materials.GetDescriptors(MaterialCategory::LEVEL_UP)) {
        GameManager::PlayerSave()->AddMaterial(material->materialId, 100);
    }
    auto& screen = Instantiate(Engine::Template::Require("screens/Inventory/Inventory"));
    screen.Require<InventoryGameStateController>().ShowMenu();
    const auto open = [&](const char* page) {
        screen.Part<Engine::Toggle>(page).SetOn(true);
        collection.app.Step(Frame);
    };
    for (auto _ : state) {
        state.PauseTiming();
        // Goes to another page without timing it, so that there is a real switch to LevelUp to
        // measure.
        open("Evolve");
        state.ResumeTiming();
        open("LevelUp");
    }
}
BENCHMARK(OpenInventoryPage)->Unit(benchmark::kMillisecond);

// With the first frame. Should take less than 10 ms.
void OpenCollection(benchmark::State& state) {
    Collection collection;
    for (auto _ : state) {
        state.PauseTiming();
        // The constructor left the menu open, so the first iteration has something to hide too.
        collection.screen->HideMenu();
        collection.app.Step(Frame);
        state.ResumeTiming();
        collection.screen->ShowMenu();
        collection.screen->Part<CardGrid>("Cards").SetCards(collection.cards);
        collection.app.Step(Frame);
    }
}
BENCHMARK(OpenCollection)->Unit(benchmark::kMillisecond);

// Should take less than 2 ms.
void FilterCollection(benchmark::State& state) {
    Collection collection;
    auto& toggle = collection.screen->Part<Engine::Toggle>("TOWER");
    // Switches the filter on and off by turns, so the time is an average of both. No frame is run:
    // only the work done within SetOn counts.
    for (auto _ : state) toggle.SetOn(!toggle.IsOn());
}
BENCHMARK(FilterCollection)->Unit(benchmark::kMillisecond);

// A frame of a fast swipe. Should take less than 0.5 ms.
void SwipeCollection(benchmark::State& state) {
    Collection collection;
    auto& grid = collection.screen->Part<CardGrid>("Cards");
    float position = 0, step = 0.005f;  // 85 units a frame
    for (auto _ : state) {
        // Turns round before the position leaves the range from 0 to 1, which takes about 200
        // frames to cross. At 1 the next step would give 1.005, so the step becomes -0.005 and the
        // position 0.995.
        if (position + step > 1 || position + step < 0) step = -step;
        position += step;
        grid.SetPosition({position, 0});
        collection.app.Step(Frame);
    }
}
BENCHMARK(SwipeCollection)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
