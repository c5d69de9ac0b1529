#include <benchmark/benchmark.h>

#include <vector>

#include "engine/App.h"
#include "engine/base/Chance.h"
#include "engine/draw/RendererGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/BatchJoiner.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// What the main thread does for each frame of many sprites, up to the graphics driver. A part of them moves, as in a
// battle, and is sorted by its height.
void DrawSprites(benchmark::State& state) {
    App app;
    const Sprite sprites[] = {Sprite(Texture::Create(Picture(32, 32))), Sprite(Texture::Create(Picture(32, 32)))};
    std::vector<SpriteRenderer*> renderers;
    for (int i = 0; i < state.range(0); ++i) {
        auto& renderer = SceneObject::Create().Add<SpriteRenderer>();
        renderer.SetSprite(sprites[i % 100 == 0]);
        renderers.push_back(&renderer);
    }
    Painter painter;
    BatchJoiner joiner;
    std::size_t next = 0;
    for (auto _ : state) {
        state.PauseTiming();
        for (int i = 0; i < state.range(1); ++i) {
            SpriteRenderer& moved = *renderers[next++ % renderers.size()];
            const float y = Chance::Range(-384.0f, 384.0f);
            moved.Object().SetLocalPosition({Chance::Range(-512.0f, 512.0f), y, 0});
            moved.SetSortingOrder(static_cast<int>(-y));
        }
        state.ResumeTiming();
        painter.Clear();
        RendererList::World().DrawSorted(painter);
        joiner.Join(painter);
    }
}
BENCHMARK(DrawSprites)
    ->ArgNames({"sprites", "moving"})
    ->Args({10000, 1000})
    ->Args({10000, 10000})
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
