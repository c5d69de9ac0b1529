#include <benchmark/benchmark.h>

#include <vector>

#include "engine/App.h"
#include "engine/base/Chance.h"
#include "engine/draw/RendererGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/SpriteShape.h"
#include "engine/draw/gpu/BatchMerger.h"
#include "engine/draw/gpu/GpuTexture.h"
#include "engine/draw/gpu/Material.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// The work of the main thread for a frame with many sprites, without the graphics driver. Some of them move, as in a
// battle, and are sorted by their height. Should take less than 3 ms for 10,000.
void DrawSprites(benchmark::State& state) {
    App app;
    const Sprite sprites[] = {Sprite(Texture::Create(Picture(32, 32))), Sprite(Texture::Create(Picture(32, 32)))};
    std::vector<SpriteRenderer*> renderers;
    for (int i = 0; i < state.range(0); ++i) {
        auto& renderer = SceneObject::Create().Add<SpriteRenderer>();
        renderer.SetSprite(sprites[i % 100 == 0]);
        const Vec3 place(Chance::Range(-512.0f, 512.0f), Chance::Range(-384.0f, 384.0f), 0);
        renderer.Object().SetLocalPosition(place);
        renderer.SetSortingOrder(static_cast<int>(-place.y));
        renderers.push_back(&renderer);
    }
    Painter painter;
    BatchMerger merger;
    std::size_t next = 0;
    for (auto _ : state) {
        state.PauseTiming();
        for (int i = 0; i < state.range(1); ++i) {
            SpriteRenderer& moved = *renderers[next++ % renderers.size()];
            const Vec3 place = moved.Object().LocalPosition() + Vec3(Chance::InUnitCircle() * 3.0f, 0);
            moved.Object().SetLocalPosition(place);
            moved.SetSortingOrder(static_cast<int>(-place.y));
        }
        state.ResumeTiming();
        painter.Clear();
        RendererList::World().DrawSorted(painter);
        merger.Merge(painter);
    }
}
BENCHMARK(DrawSprites)
    ->ArgNames({"sprites", "moving"})
    ->Args({1000, 0})
    ->Args({1300, 300})
    ->Args({10000, 0})
    ->Args({10000, 1000})
    ->Args({10000, 10000})
    ->Unit(benchmark::kMillisecond);

// The time of a shader for each pixel of a screen. Without a GPU it runs on all cores, and the CPU time is their sum.
// There is no limit: this compares shaders.
void ShadeScreen(benchmark::State& state, const char* shader) {
    App app;
    const Window window({.width = 1280, .height = 720, .offScreen = true});
    const auto material = Material::Create(shader);
    material->Set("_NightFactors1", Vec4(0.2f, 0.7f, 0.1f, 1));
    material->Set("_NightFactors2", Vec4(0.3f, 0.3f, 1, 1));
    std::vector<Vec4> lamps;
    for (int i = 0; i < 8; ++i) lamps.emplace_back(i * 160 - 560, 0, 1, 230);
    material->Set("_DynamicLights", lamps);
    const Sprite screen(Texture::Create(Picture(1280, 720, {90, 160, 60, 255})));
    Painter painter;
    const Mat4 place(1);
    SpriteShape{screen, AreaOf(screen), place, {}, material.get()}.Draw(painter);
    const auto target = RenderTarget::Take(1280, 720);
    for (auto _ : state) {
        for (int i = 0; i < 10; ++i) target->Draw(painter, View{.halfSize = {640, 360}});
        target->Read();
    }
}
BENCHMARK_CAPTURE(ShadeScreen, Plain, "sprite")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(ShadeScreen, Night, "night")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

// Draws a large sheet again that was unloaded. Should take less than 50 ms. Screens decode theirs on other threads.
void ReloadTexture(benchmark::State& state) {
    App app;
    const Window window({.offScreen = true});
    const Sprite sprite = Sprite::Find("ui/star");
    for (auto _ : state) {
        const auto unload = std::move(sprite->texture->OnGpu().unload);
        unload();
    }
}
BENCHMARK(ReloadTexture)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
