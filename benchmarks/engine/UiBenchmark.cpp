#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Row.h"

namespace Engine {
namespace {

// A whole frame of a screen on which nothing changes, up to the graphics driver: rows of ten images each.
void ShowStillUi(benchmark::State& state) {
    App app;
    const Sprite sprite(Texture::Create(Picture(32, 32)));
    SceneObject& canvas = SceneObject::Create();
    canvas.Add<Canvas>();
    canvas.Add<Column>();
    for (int i = 0; i < state.range(0); i += 10) {
        SceneObject& row = SceneObject::Create({}, &canvas);
        row.Add<Row>();
        for (int j = 0; j < 10; ++j) SceneObject::Create({}, &row).Add<Image>().SetSprite(sprite);
    }
    Painter painter;
    for (auto _ : state) {
        app.Step(0.016f);
        painter.Clear();
        RendererList::World().DrawSorted(painter);
        benchmark::DoNotOptimize(painter.Vertices().data());
    }
}
BENCHMARK(ShowStillUi)->ArgName("images")->Arg(300)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
