#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "balance/Players.h"
#include "battle/hub/BattleTimer.h"
#include "battle/slugs/SlugsController.h"
#include "engine/platform/Window.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

// From the loading of the level to the victory, without a display. Should take less than 50 ms.
void PlayWholeBattle(benchmark::State& state) {
    PlayersBattle battle;
    const std::vector<BattleCard> deck = battle.DeckFor(0);
    const auto play = [&] {
        battle.StartLevel("level/arena_dunes", deck);
        const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, *battle.fight);
        while (!battle.fight->BattleEnded()) {
            player->Act();
            battle.Step(1);
        }
    };
    play();  // reads all files
    for (auto _ : state) play();
    std::size_t enemies = 0;
    for (const BattleWaveData& wave : battle.fight->Level().Waves()) enemies += wave.spawns.size();
    state.counters["enemies"] = static_cast<double>(enemies);
    state.counters["seconds"] = battle.fight->BattleTimer().BattleTime();
}
BENCHMARK(PlayWholeBattle)->Unit(benchmark::kMillisecond);

// 300 enemies walk past 25 towers, whose shots all miss. Should take less than 0.15 ms.
void StepOfLargeBattle(benchmark::State& state) {
    TestBattle battle;
    std::string rows = TestBattle::Road;
    for (int i = 2; i < 25; ++i) rows += fmt::format("item tower base.tow {} {} 0 0 0 0\n", 40 * i, i % 2 ? 450 : 320);
    battle.StartRows(rows);
    auto tower = std::make_unique<TowerType>(*battle.NewCard(CardGroup::TOWER, "archer").GetTowerType());
    tower->reload = 0.15f;
    tower->slugs[0].type.invVelocity = 0.01f;
    const Card card(battle.NewCard(CardGroup::TOWER, "archer").CardDescriptor(), std::move(tower));
    for (TowerSlot* slot : battle.fight->TowerSlotsController().TowerSlots()) {
        battle.fight->TowersController().CreateTower(*card.GetTowerType(), *slot, card);
    }
    UnitType enemy = TestBattle::TypeOf("mino/grunt");
    enemy.evasion = 1;
    const Pathway circle({{.point = {0, 384}}, {.point = {1000, 384}}, {.point = {0, 384}}}, "", 0);
    for (int i = 0; i < 300; ++i) {
        battle.Walker(enemy, {.path = &circle, .offset = static_cast<float>(i % 40 - 20)});
        battle.Step(0.2f);
    }
    for (auto _ : state) battle.Step();
    state.counters["projectiles"] = static_cast<double>(battle.fight->SlugsController().Count());
}
BENCHMARK(StepOfLargeBattle)->Unit(benchmark::kMicrosecond);

// A wave of an endless battle is made up in the step in which it is announced. Should take less than 5 us.
void MakeEndlessWave(benchmark::State& state) {
    TestBattle battle;
    battle.StartLevel("level/clan_shipwreck");
    std::int32_t seed = 0;
    std::size_t enemies = 0;
    for (auto _ : state) {
        constexpr std::int32_t WaveNumber = 30;
        enemies = battle.fight->Level().GenerateBattleWave(WaveNumber, ++seed).spawns.size();
    }
    state.counters["enemies"] = static_cast<double>(enemies);
}
BENCHMARK(MakeEndlessWave)->Unit(benchmark::kMicrosecond);

// A frame in which 200 enemies, six towers that shoot at them, and all controls are drawn. The CPU time is that of the
// main thread. Without a GPU the real time is much longer. Should take less than 8 ms.
void FrameWith200Enemies(benchmark::State& state) {
    TestBattle battle;
    Engine::Window window({.width = 1280, .height = 720, .offScreen = true});
    battle.StartLevel("level/arena_dunes");
    for (std::size_t i = 0; i < 6; ++i) battle.Tower("archer");
    UnitType enemy = TestBattle::TypeOf("mino/grunt");
    enemy.evasion = 1;
    const auto frame = [&] {
        battle.Step();
        window.Show();
    };
    for (int i = 0; i < 200; ++i) {
        battle.Walker(enemy, {.offset = static_cast<float>(i % 40 - 20)}).TeleportAhead(2.5f * static_cast<float>(i));
    }
    for (int i = 0; i < 30; ++i) frame();  // until arrows fly
    for (auto _ : state) frame();
    state.counters["enemies"] = static_cast<double>(battle.fight->UnitsController().Enemies().size());
}
BENCHMARK(FrameWith200Enemies)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
