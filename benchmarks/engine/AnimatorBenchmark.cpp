/*
 * Times the frames of an app in which 1,000 copies of one template play a looping clip. The clip
 * and the template are written to a temporary folder from which the app takes its content.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/App.h"
#include "engine/clips/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"

namespace Engine {
namespace {

// Many objects with endless clips that rotate, scale and fade them. Should take less than 0.3 ms.
void AnimateObjects(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "animator-benchmark";
    std::filesystem::create_directories(folder / "clips");
    std::filesystem::create_directories(folder / "templates");
    // The stream is a temporary object, so the file is complete and closed at the end of the
    // statement, before the app starts.
    std::ofstream(folder / "clips/Glow.xml") << R"(
        <clip loop="true">
          <node rotation="0: 0, 2: 360" ease="Linear"/>
          <node name="Icon" position="0: 0 0, 1: 0 10, 2: 0 0" scale="0: 1, 0.5: 1.2, 2: 1" alpha="0: 1, 1: 0.5, 2: 1"/>
        </clip>)";
    std::ofstream(folder / "templates/Glow.xml") << R"(
        <template>
          <Animator><states for="Glow" clip="Glow" starts="true"/></Animator>
          <node name="Icon"><SpriteRenderer/></node>
        </template>)";
    App app({.contentFolder = folder});
    for (int i = 0; i < 1000; ++i) Instantiate(Template::Require("Glow"));
    // The measured frames must do without the files. At 0.016 s per step, the clip of 2 s repeats
    // every 125 frames.
    std::filesystem::remove_all(folder);
    for (auto _ : state) app.Step(0.016f);
}
BENCHMARK(AnimateObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
