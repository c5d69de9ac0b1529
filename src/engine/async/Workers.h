#pragma once

#include <exception>
#include <optional>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/async/MainThread.h"
#include "engine/async/Promise.h"

namespace Engine {

// Calls a function on this thread, and returns a job that settles the promise with the result on another.
template <class Function>
Job CallAndSettleLater(Function& function, Promise<std::invoke_result_t<Function&>> promise) {
    using Result = std::invoke_result_t<Function&>;
    std::optional<std::conditional_t<std::is_void_v<Result>, std::monostate, Result>> result;
    std::exception_ptr error;
    try {
        if constexpr (std::is_void_v<Result>) {
            function();
            result.emplace();
        } else {
            result.emplace(function());
        }
    } catch (...) {
        error = std::current_exception();
    }
    return [promise = std::move(promise), result = std::move(result), error]() mutable {
        if (error) {
            promise.Reject(error);
        } else {
            std::move(promise).Resolve(std::move(*result));
        }
    };
}

// Worker threads for functions that touch no game objects: a function gets all that it needs by value and returns its
// result.
class Workers {
public:
    // The promise settles on the main thread. Functions that haven't started when the app ends are dropped.
    template <class Function>
    static auto Run(Function function) -> Promise<std::invoke_result_t<Function&>> {
        Promise<std::invoke_result_t<Function&>> promise;
        Start([promise, function = std::move(function)]() mutable {
            // The promise moves from job to job, so that only the main thread touches it.
            MainThread::Post(CallAndSettleLater(function, std::move(promise)));
        });
        return promise;
    }

    // Blocks until all work is done. The promises settle in the next frame.
    static void Finish();

    struct State;

private:
    static void Start(Job job);
};

}  // namespace Engine
