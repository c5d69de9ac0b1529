#include <benchmark/benchmark.h>

#include "config/LibraryManager.h"
#include "engine/App.h"

namespace Qarn::GameConfigs {
namespace {

// Measures the time from the call of Load until its promise has settled, in frames that do nothing else. Should take
// less than 20 ms.
void LoadConfiguration(benchmark::State& state) {
    Engine::App app;
    for (auto _ : state) {
        LibraryManager library;
        const auto load = library.Load();
        while (!load.IsSettled()) app.Step(0);
        if (load.IsRejected() || !library.FailedFiles().empty())
            state.SkipWithError("there are files that can't be read");
    }
}
BENCHMARK(LoadConfiguration)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn::GameConfigs
