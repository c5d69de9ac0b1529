#include "screens/dashboard/DashboardGameStateController.h"
#include "support/OpenScreen.h"
#include "support/Schedules.h"

namespace Qarn {
namespace {

constexpr const char* Path = "screens/Dashboard/Dashboard";

void BeginEvents() {
    SetEvents({{-1, 2}}, {{-1, 2}});
    SetSchedules({}, {"firewood"});
}

// With the first frame. Should take less than 8 ms.
void OpenDashboard(benchmark::State& state) { OpenScreen<DashboardGameStateController>(state, Path, BeginEvents); }
BENCHMARK(OpenDashboard)->Unit(benchmark::kMillisecond);

// A frame, without drawing it. Should take less than 0.3 ms.
void UpdateDashboard(benchmark::State& state) {
    Engine::App app;
    ShowScreen<DashboardGameStateController>(app, Path, BeginEvents);
    for (auto _ : state) app.Step(Frame);
}
BENCHMARK(UpdateDashboard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
