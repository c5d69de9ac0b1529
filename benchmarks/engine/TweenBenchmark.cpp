#include <benchmark/benchmark.h>

#include <vector>

#include "engine/App.h"
#include "engine/tween/ObjectTweens.h"

namespace Engine {
namespace {

constexpr int Count = 10000;

// Should take less than 1 ms.
void TweenNumbers(benchmark::State& state) {
    App app;
    std::vector<float> numbers(Count);
    for (float& number : numbers) {
        Tween::To([&number] { return number; }, [&number](float value) { number = value; }, 1, 1e6f);
    }
    for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(TweenNumbers)->Unit(benchmark::kMicrosecond);

// Tweens with all eases, which move scene objects. Should take less than 1 ms.
void TweenMoves(benchmark::State& state) {
    App app;
    const auto eases = Enum::Values<Ease>();
    for (int i = 0; i < Count; ++i) {
        SceneObject& object = SceneObject::Create();
        MoveLocalTo(object, {1, 2, 3}, 1e6f).SetEase(eases[i % eases.size()]);
    }
    for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(TweenMoves)->Unit(benchmark::kMicrosecond);

// Endless sequences of two tweens. Should take less than 1.5 ms.
void TweenSequences(benchmark::State& state) {
    App app;
    for (int i = 0; i < Count / 2; ++i) {
        SceneObject& object = SceneObject::Create();
        Sequence()
            .Append(ScaleTo(object, 1.05f, 0.5f))
            .Append(ScaleTo(object, 0.95f, 0.5f))
            .SetLoops(Tween::Endless)
            .GoTo(static_cast<float>(i % 100) / 100);
    }
    for (auto _ : state) app.Step(0.016f);
}
BENCHMARK(TweenSequences)->Unit(benchmark::kMicrosecond);

// Should take less than 50 us.
void StartAndKillTweens(benchmark::State& state) {
    App app;
    SceneObject& object = SceneObject::Create();
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) MoveLocalTo(object, {1, 2, 3}, 1);
        Tween::KillAll(object);
        app.Step(0.01f);
    }
    state.SetItemsProcessed(state.iterations() * 100);
}
BENCHMARK(StartAndKillTweens)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
