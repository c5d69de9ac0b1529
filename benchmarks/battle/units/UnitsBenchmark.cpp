#include <benchmark/benchmark.h>

#include "support/TestBattle.h"

namespace Qarn {
namespace {

// 300 enemies walk round in circles, except those whom the 60 defenders stop. All hits miss, so that it never ends.
// Should take less than 0.2 ms.
void StepOfManyUnits(benchmark::State& state) {
    TestBattle battle;
    battle.StartRows();
    UnitType soldier = TestBattle::TypeOf("mino/grunt");
    soldier.evasion = 1;
    const Pathway circle(
        {{.point = {0, 384}}, {.point = {1000, 384}}, {.point = {1000, 600}}, {.point = {0, 600}}, {.point = {0, 384}}},
        "", 0);
    for (int i = 0; i < 60; ++i) battle.Defender(soldier, {20 + 16 * i, i % 2 ? 410 : 570});
    for (int i = 0; i < 300; ++i) {
        battle.Walker(soldier, {.path = &circle, .offset = static_cast<float>(i % 40 - 20)});
        battle.Step(0.2f);
    }
    for (auto _ : state) battle.Step();
    const auto& enemies = battle.fight->UnitsController().Enemies();
    state.counters["fights"] =
        static_cast<double>(std::ranges::count_if(enemies, [](const UnitModel* unit) { return unit->Opponent(); }));
}
BENCHMARK(StepOfManyUnits)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
