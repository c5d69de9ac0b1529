/*
 * Times how long an event takes to call none, one or 100 member functions.
 */
#include "engine/base/Event.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace Engine {
namespace {

struct Listener : WeakTarget {
    void OnHit(int damage) { taken += damage; }
    int taken = 0;
};

// Should take less than 1 us with 100 handlers.
void RaiseEvent(benchmark::State& state) {
    // Has its full size from the start, because the event is given the addresses of the elements.
    std::vector<Listener> listeners(state.range(0));
    Event<int> hit;
    for (Listener& listener : listeners) hit.Add(&listener, &Listener::OnHit);
    for (auto _ : state) {
        hit(1);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(RaiseEvent)->ArgName("handlers")->Arg(0)->Arg(1)->Arg(100);

}  // namespace
}  // namespace Engine
