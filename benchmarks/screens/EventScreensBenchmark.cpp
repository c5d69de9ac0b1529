/*
 * Opens the raid, assault and invasion screens through OpenScreen, which gets the controller type,
 * the template and, for the last two, a function that prepares the event.
 */
#include "screens/assaults/AssaultGameStateController.h"
#include "screens/invasions/InvasionGameStateController.h"
#include "screens/raids/RaidGameStateController.h"
#include "support/OpenAssault.h"
#include "support/OpenScreen.h"
#include "support/RunningInvasion.h"

namespace Qarn {
namespace {

void OpenRaids(benchmark::State& state) { OpenScreen<RaidGameStateController>(state, "screens/Raid/Raid"); }
BENCHMARK(OpenRaids)->Unit(benchmark::kMillisecond);

void OpenAssaults(benchmark::State& state) {
    // A lambda, so that the assault is opened when OpenScreen calls it and not here, where there
    // is no App yet.
    OpenScreen<AssaultGameStateController>(state, "screens/Assault/Assault", [] { OpenAssault(); });
}
BENCHMARK(OpenAssaults)->Unit(benchmark::kMillisecond);

void OpenInvasion(benchmark::State& state) {
    OpenScreen<InvasionGameStateController>(state, "screens/Invasion/Invasion", [] { RunInvasion(7); });
}
BENCHMARK(OpenInvasion)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
