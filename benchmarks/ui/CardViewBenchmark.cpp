/*
 * Measures three uses of card views: giving an existing view another card, creating a view, and
 * comparing two ranks of a tower in a stat sheet. Each benchmark builds a Game, which loads the
 * configuration and makes a canvas, and instantiates its templates below that canvas. The cards
 * come from the loaded card library. No frames are stepped while timing, so the results cover the
 * calls alone.
 */
#include <benchmark/benchmark.h>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/attributes/AttributeViewsHolder.h"
#include "ui/cards/CardView.h"

namespace Qarn {
namespace {

using namespace Engine;

struct Game {
    App app;
    SceneObject* canvas = nullptr;

    Game() {
        Await(app, Scenes::Load("Bootstrap"));
        Await(app, GameManager::Instance()->ConfigurationLoaded());
        canvas = &SceneObject::Create("canvas");
        canvas->Add<Canvas>();
    }

    // The library must know this pair of base and rarity, as the descriptor is dereferenced at
    // once. It is also why the configuration has to be loaded first.
    static Card CardOf(CardBaseId base, CardRarity rarity, std::int32_t rank = 1) {
        return Card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({base, rarity}), rank);
    }
};

// A list that scrolls gives the face of a card that has left to another one. Should take less than 20 us.
void ShowAnotherCard(benchmark::State& state) {
    Game game;
    auto& view = Instantiate(Template::Require("ui/LargeCard"), game.canvas).Require<CardView>();
    const Card cards[] = {Game::CardOf(CardBaseId::TOWER_ARCHER, CardRarity::COMMON),
                          Game::CardOf(CardBaseId::SWORD_HAMMEROFLIGHT, CardRarity::RARE)};
    std::size_t next = 0;
    // The two cards differ in base and rarity and take turns, so Init never gets the card that the
    // view already shows.
    for (auto _ : state) view.Init(cards[next++ % 2], CardView::ViewOption::Score);
}
BENCHMARK(ShowAnotherCard)->Unit(benchmark::kMicrosecond);

// Should take less than 0.5 ms.
void CreateCardView(benchmark::State& state) {
    Game game;
    // Required once, outside the loop, so that only the instantiation and Init are timed.
    const Template face = Template::Require("ui/LargeCard");
    const Card card = Game::CardOf(CardBaseId::TOWER_ARCHER, CardRarity::COMMON);
    for (auto _ : state) {
        SceneObject& object = Instantiate(face, game.canvas);
        object.Require<CardView>().Init(card, CardView::ViewOption::Score);
        state.PauseTiming();
        // Removes the view at once and off the clock. Otherwise the canvas would gain a view with
        // each iteration.
        DestroyNow(object);
        state.ResumeTiming();
    }
}
BENCHMARK(CreateCardView)->Unit(benchmark::kMicrosecond);

// Should take less than 8 ms.
void CompareTowers(benchmark::State& state) {
    Game game;
    auto& sheet = Instantiate(Template::Require("ui/StatSheet"), game.canvas).Require<AttributeViewsHolder>();
    const Card tower = Game::CardOf(CardBaseId::TOWER_ARCHER, CardRarity::COMMON, 1);
    const Card next = Game::CardOf(CardBaseId::TOWER_ARCHER, CardRarity::COMMON, 2);
    for (auto _ : state) {
        sheet.DrawCardAttributes(tower, next);
        // Arranges the sheet within the iteration, since no frame follows that could do it.
        Layout::ArrangeNow(sheet.Object());
    }
}
BENCHMARK(CompareTowers)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
