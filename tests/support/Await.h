#pragma once

#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/App.h"
#include "engine/async/Promise.h"

namespace Engine {

// Steps the app while the condition is true. Throws after a minute, because a busy computer can be slow.
template <class Condition>
void StepWhile(App& app, Condition condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (condition()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited a minute for nothing");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        app.Step(0.001f);
    }
}

// Steps the app until the promise has settled. Returns its value, or throws its error.
template <class T>
T Await(App& app, Promise<T> promise) {
    StepWhile(app, [&] { return !promise.IsSettled(); });
    return promise.operator co_await().await_resume();
}

}  // namespace Engine
