#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/App.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "support/Allocations.h"

namespace Engine {
namespace {

constexpr int Figures = 400, Parts = 12;

// A figure of twelve drawings, each on its own bone with six keys.
std::string Project() {
    std::string references, timelines;
    for (int part = 0; part < Parts; ++part) {
        references += fmt::format("<bone_ref {} timeline='{}' key='0'/>", part ? "parent='0'" : "", 2 * part);
        timelines += "<timeline object_type='bone'>";
        for (int key = 0; key < 6; ++key) {
            timelines += fmt::format("<key time='{}'><bone x='{}' angle='{}'/></key>", key * 100, part + key, key * 50);
        }
        timelines += "</timeline><timeline><key><object folder='0' file='0'/></key></timeline>";
    }
    for (int part = 0; part < Parts; ++part) {
        references += fmt::format("<object_ref parent='{}' timeline='{}' key='0'/>", part, 2 * part + 1);
    }
    return fmt::format(R"(<any scml_version="1"><folder id="0"><file id="0" name="a.png" width="8" height="8"/></folder>
        <entity name="e"><animation name="a" length="600"><mainline><key>{}</key></mainline>{}</animation></entity></any>)",
                       references, timelines);
}

// A frame of a large battle: advances the animations and draws all parts. Should take less than 1 ms.
void MoveFigures(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "figure-benchmark";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "f.scml") << Project();
    std::ofstream(folder / "f.txt") << "page f.texture 8 8\na 0 0 8 8 8 8 0 0 0.5 0.5 2 0 0 0 0\n";
    App app({.contentFolder = folder});
    std::vector<FigureRenderer*> figures;
    for (int i = 0; i < Figures; ++i) {
        auto& figure = SceneObject::Create("figure").Add<FigureRenderer>();
        figure.SetData(Assets::Require<SkeletonData>("f/f_e_SkeletonData"));
        figure.Play("a");
        figure.SetTimeScale(1 + i * 0.01f);
        figures.push_back(&figure);
    }
    std::filesystem::remove_all(folder);
    Painter painter;
    const auto frame = [&] {
        painter.Clear();
        for (FigureRenderer* figure : figures) {
            figure->Update(0.016f);
            figure->Draw(painter);
        }
    };
    app.Step(0);  // animations start in the second frame
    frame();      // allocates the painter's memory
    const std::size_t before = Allocations();
    for (auto _ : state) frame();
    if (Allocations() != before) state.SkipWithError("moving figures allocated memory");
    state.counters["quads"] = static_cast<double>(painter.Vertices().size()) / 4;
}
BENCHMARK(MoveFigures)->Unit(benchmark::kMicrosecond);

// Reads the largest figure of the game from its file. Should take less than 5 ms.
void ReadFigure(benchmark::State& state) {
    const App app;
    for (auto _ : state) benchmark::DoNotOptimize(ScmlProject::ReadAsset("unit/templar"));
}
BENCHMARK(ReadFigure)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
