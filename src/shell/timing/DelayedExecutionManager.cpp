/*
 * Wraps each callback in a small routine that waits once and then calls it. The routines run on
 * routineHolder_, which must outlive this object.
 */
#include "shell/timing/DelayedExecutionManager.h"

#include <utility>

namespace Qarn {

namespace {

// Takes the callback by value, so that the routine owns it while it waits.
Engine::Routine CallAfterSeconds(DelayedExecutionManager::Callback callback, float seconds) {
    co_await Engine::RealSeconds(seconds);
    callback();
}

Engine::Routine CallAtEndOfFrame(DelayedExecutionManager::Callback callback) {
    co_await Engine::EndOfFrame();
    callback();
}

}  // namespace

void DelayedExecutionManager::ExecuteAfterSeconds(Callback callback, float seconds) {
    routineHolder_.StartRoutine(CallAfterSeconds(std::move(callback), seconds));
}

void DelayedExecutionManager::ExecuteEndOfFrame(Callback callback) {
    routineHolder_.StartRoutine(CallAtEndOfFrame(std::move(callback)));
}

}  // namespace Qarn
