#include <benchmark/benchmark.h>

#include "battle/effects/EffectPlayer.h"
#include "support/TestBattle.h"

namespace Qarn {
namespace {

// One effect begins in each step, as when ten towers fire at a herd, and dozens play at the same time. Should take less
// than 30 us.
void PlayEffects(benchmark::State& state, const char* effect) {
    TestBattle battle;
    battle.StartRows();
    UnitModel& unit = battle.Defender(TestBattle::TypeOf("mino/grunt"), {500, 384});
    const auto step = [&] {
        battle.fight->EffectPlayer().PlayEffect(unit, effect);
        battle.Step();
    };
    for (int i = 0; i < 120; ++i) step();
    for (auto _ : state) step();
}
BENCHMARK_CAPTURE(PlayEffects, Arrows, "arrow_hit")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PlayEffects, Explosions, "explosion")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PlayEffects, None, "")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
