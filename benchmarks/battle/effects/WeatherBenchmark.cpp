#include <benchmark/benchmark.h>

#include "battle/effects/LightningController.h"
#include "battle/effects/RainController.h"
#include "engine/draw/Painter.h"
#include "support/TestBattle.h"

namespace Qarn {
namespace {

// A frame of a thunderstorm with 300 drops and four bolts, which strike again when they have faded: what it adds to the
// battle's step, and what it draws. Should take less than 0.2 ms.
void Thunderstorm(benchmark::State& state) {
    TestBattle battle;
    battle.StartRows(TestBattle::Road + std::string("rain 300 4 0 10"));
    Engine::Painter painter;
    for (auto _ : state) {
        auto bolts = TestBattle::Shown<LightningBolt>();
        const auto rains = TestBattle::Shown<Rain>();
        for (std::size_t i = bolts.size(); i < 4; ++i) {
            LightningBolt& bolt = battle.fight->LightningController().GetLightningBolt();
            bolt.Init({.start = {200, 768}, .end = {500, 200}, .width = 12});
            bolts.push_back(&bolt);
        }
        painter.Clear();
        for (LightningBolt* bolt : bolts) {
            bolt->OnUpdate(1 / 60.0f);
            bolt->Draw(painter);
        }
        for (Rain* rain : rains) {
            rain->OnUpdate(1 / 60.0f);
            rain->Draw(painter);
        }
        state.PauseTiming();
        battle.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(Thunderstorm)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
