#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/Row.h"

namespace Engine {
namespace {

// A frame of a full screen, without the graphics driver: rows of ten images and labels alternately. Some labels change
// in each frame, as timers do. Should take less than 0.5 ms.
void ShowUi(benchmark::State& state) {
    App app;
    const Sprite sprite(Texture::Create(Picture(32, 32)));
    SceneObject& canvas = SceneObject::Create();
    canvas.Add<Canvas>();
    canvas.Add<Column>();
    std::vector<Label*> labels;
    for (int i = 0; i < state.range(0); i += 10) {
        SceneObject& row = SceneObject::Create({}, &canvas);
        row.Add<Row>();
        for (int j = 0; j < 5; ++j) {
            SceneObject::Create({}, &row).Add<Image>().SetSprite(sprite);
            labels.push_back(&SceneObject::Create({}, &row).Add<Label>());
            labels.back()->SetText("Level " + std::to_string(i + j));
        }
    }
    Painter painter;
    for (int frame = 0; auto _ : state) {
        ++frame;
        for (int i = 0; i < state.range(1); ++i) labels[i]->SetText("12m " + std::to_string(frame % 60) + "s");
        app.Step(0.016f);
        painter.Clear();
        RendererList::World().DrawSorted(painter);
        benchmark::DoNotOptimize(painter.Vertices().data());
    }
}
BENCHMARK(ShowUi)
    ->ArgNames({"shown", "changing"})
    ->Args({300, 0})
    ->Args({300, 1})
    ->Args({300, 20})
    ->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
