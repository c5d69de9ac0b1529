#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

struct Walker : Component {
    void OnUpdate(float dt) override { walked += dt; }
    float walked = 0;
};

void UpdateComponents(benchmark::State& state) {
    App app;
    for (int i = 0; i < state.range(0); ++i) SceneObject::Create().Add<Walker>();
    app.Step(0.01f);
    for (auto _ : state) app.Step(0.01f);
}
BENCHMARK(UpdateComponents)->ArgName("components")->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
