#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "battle/scripting/BattleTriggersController.h"
#include "support/TestBattle.h"

namespace Qarn {
namespace {

// A step in which 30 triggers wait until one of 100 units reaches one of two markers. Should take less than 50 us.
void StepOfTriggers(benchmark::State& state) {
    TestBattle battle;
    std::string rows = std::string(TestBattle::Road) + "item marker 900 100 0 0 2 50\nitem marker 100 700 0 0 2 50\n";
    for (int i = 0; i < 30; ++i) rows += "trigger unit_on 0 1 1 5 ; 2 ;\n";
    for (int i = 0; i < 100; ++i) rows += fmt::format("item unit mino/grunt {} 400 0 5 neutral\n", 200 + 6 * i);
    battle.StartRows(rows);
    for (auto _ : state) battle.fight->BattleTriggersController().UpdateTick();
    state.counters["armed"] = battle.fight->BattleTriggersController().TriggerHit(battle.fight->Level().Triggers()[29]);
}
BENCHMARK(StepOfTriggers)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
