#include <benchmark/benchmark.h>

#include <memory>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "gallery/ManyCards.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "save/PlayerSaveData.h"
#include "screens/battle/BattleDeckController.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/cards/deck/CardPanner.h"

namespace Qarn {
namespace {

// The choice of cards before a battle, for a player with 300.
struct Deck {
    Engine::App app;
    std::shared_ptr<TestBattleLocation> location = std::make_shared<TestBattleLocation>("level/first_steps");
    std::unique_ptr<LevelData> level;

    Deck() {
        Engine::Screen::Set(2400, 1080);
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
        Gallery::AddManyCards(300);
        level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
    }
    BattleDeckController& Open() {
        auto& deck =
            Instantiate(Engine::TemplateOf<BattleDeckController>(Engine::Template::Require("screens/Battle/Deck")));
        deck.Init(*level, location);
        deck.ShowMenu();
        app.Step(0.016f);
        return deck;
    }
};

// With the first frame. Should take less than 8 ms.
void OpenDeck(benchmark::State& state) {
    Deck deck;
    for (auto _ : state) {
        BattleDeckController& opened = deck.Open();
        state.PauseTiming();
        opened.HideMenu();
        DestroyNow(opened.Object());
        deck.app.Step(0.016f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenDeck)->Unit(benchmark::kMillisecond);

// A frame of a swipe that shows two other cards each time. Should take less than 0.5 ms.
void SwipeDeck(benchmark::State& state) {
    constexpr float Step = 0.007f;  // of the whole row
    Deck deck;
    auto& cards = *deck.Open().Object().GetInChildren<CardPanner>();
    float position = 0, step = Step;
    for (auto _ : state) {
        if (position + step < 0 || position + step > 1) step = -step;
        cards.SetPosition({position += step, 0});
        deck.app.Step(0.016f);
    }
}
BENCHMARK(SwipeDeck)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
