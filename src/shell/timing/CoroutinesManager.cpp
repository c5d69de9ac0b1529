/*
 * Runs one endless routine per interval, started in OnCreate, which calls the functions registered
 * for it. Register and Unregister edit the lists in registeredActions_, and each routine reads its
 * own list again at every tick.
 */
#include "shell/timing/CoroutinesManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Errors.h"

namespace Qarn {

ENGINE_COMPONENT(CoroutinesManager);

namespace {

constexpr std::pair<CoroutineIntervalId, float> PERIODS[] = {
    {CoroutineIntervalId::OneSecond, 1},
    {CoroutineIntervalId::FiveSeconds, 5},
    {CoroutineIntervalId::HalfSecond, 0.5f},
    {CoroutineIntervalId::FiveMinutes, 300},
    {CoroutineIntervalId::ZeroPointTwoSecond, 0.2f},
    {CoroutineIntervalId::ThirtySeconds, 30},
};

}  // namespace

void CoroutinesManager::OnCreate() {
    for (const auto& [intervalId, period] : PERIODS)
        StartRoutine(RunInterval(registeredActions_.GetOrAdd(intervalId), period));
}

Engine::Routine CoroutinesManager::RunInterval(Callbacks& registeredActions, float period) {
    for (;;) {
        co_await Engine::RealSeconds(period);
        // Iterates over a copy, because a callback may register or unregister functions while the
        // loop runs. Such changes take effect at the next tick.
        for (const Callback& callback : Callbacks(registeredActions)) Engine::CatchAndReport(callback);
    }
}

void CoroutinesManager::Register(CoroutineIntervalId intervalId, Callback callback) {
    Callbacks& registeredActions = registeredActions_.GetOrAdd(intervalId);
    // Drops callbacks that can't be called any more, so that they don't pile up in this interval's
    // list.
    std::erase_if(registeredActions, [](const Callback& old) { return !old.CanCall(); });
    registeredActions.push_back(std::move(callback));
}

void CoroutinesManager::Unregister(CoroutineIntervalId intervalId, const Callback& callback) {
    Callbacks& registeredActions = registeredActions_.GetOrAdd(intervalId);
    const auto first = std::find(registeredActions.begin(), registeredActions.end(), callback);
    if (first != registeredActions.end()) registeredActions.erase(first);
}

}  // namespace Qarn
