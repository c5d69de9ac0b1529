/*
 * Times two basic costs of the scene: updating many small components, and destroying many children
 * of one parent.
 */
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

struct Walker : Component {
    void OnUpdate(float dt) override { walked += dt; }
    float walked = 0;
};

// Should take less than 0.1 ms.
void UpdateComponents(benchmark::State& state) {
    App app;
    for (int i = 0; i < state.range(0); ++i) SceneObject::Create().Add<Walker>();
    // Anything that happens only in the first frame of new components stays out of the
    // measurement.
    app.Step(0.01f);
    for (auto _ : state) app.Step(0.01f);
}
BENCHMARK(UpdateComponents)->ArgName("components")->Arg(5000)->Unit(benchmark::kMicrosecond);

// Should take less than 50 ms for 100,000.
void DestroySiblings(benchmark::State& state) {
    App app;
    SceneObject& parent = SceneObject::Create();
    for (auto _ : state) {
        state.PauseTiming();
        for (int i = 0; i < state.range(0); ++i) SceneObject::Create({}, &parent);
        state.ResumeTiming();
        // Destroy is called while the loop goes through the children, so it must not change that
        // list at once. The step that follows is timed too.
        for (auto& child : parent.Children()) Destroy(*child);
        app.Step(0.01f);
    }
}
BENCHMARK(DestroySiblings)->ArgName("objects")->Arg(100'000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
