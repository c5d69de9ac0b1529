/*
 * Measures how long a Notifier takes to reach ten subscribers, once with an event object and once
 * with its bare id, and fails the benchmark if that allocates memory. Both cases subscribe through
 * a Slot and leave the loop and the check to Measure.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "framework/events/Notifier.h"
#include "framework/events/Slot.h"
#include "support/Allocations.h"

namespace Brimwick::Events {
namespace {

struct ExperienceUpdatedEvent : NamedEvent<"ExperienceUpdated"> {
    explicit ExperienceUpdatedEvent(int newValue) : newValue(newValue) {}
    int newValue;
};

struct Bar : Engine::WeakTarget {
    void HandleExperience(const ExperienceUpdatedEvent& event) { shown = event.newValue; }
    // Takes no event, which suits a subscription by id.
    void Redraw() { ++shown; }
    int shown = 0;
};

void Measure(benchmark::State& state, auto&& trigger) {
    trigger();  // the first event of an id allocates its counter
    const std::size_t before = Allocations();
    for (auto _ : state) {
        trigger();
        // Makes the compiler assume that the bars' values are read, so it can't drop the writes.
        benchmark::ClobberMemory();
    }
    // Compares totals, so a single allocation in all iterations is enough to fail.
    if (Allocations() != before) state.SkipWithError("triggering an event allocated memory");
}

// Should take less than 1 us.
void TriggerEvent(benchmark::State& state) {
    Notifier notifier;
    Slot slot(notifier);
    std::vector<Bar> bars(10);
    for (Bar& bar : bars) slot.SubscribeOn(&bar, &Bar::HandleExperience);
    Measure(state, [&] { notifier.Trigger(ExperienceUpdatedEvent(7)); });
}
BENCHMARK(TriggerEvent);

// Should take less than 1 us.
void TriggerId(benchmark::State& state) {
    Notifier notifier;
    Slot slot(notifier);
    std::vector<Bar> bars(10);
    for (Bar& bar : bars) slot.SubscribeOn(ExperienceUpdatedEvent::Name, {&bar, &Bar::Redraw});
    Measure(state, [&] { notifier.Trigger(ExperienceUpdatedEvent::Name); });
}
BENCHMARK(TriggerId);

}  // namespace
}  // namespace Brimwick::Events
