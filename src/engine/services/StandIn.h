#pragma once

#include <exception>
#include <type_traits>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/async/Routine.h"

namespace Engine {

// Base of a service that works on this machine alone. It keeps its state in the player's files, in the folder
// "services". It does well unless a test says how the next thing that it is asked for goes.
class StandIn {
public:
    template <class Error>
    void FailNext(Error error) {
        next_.error = std::make_exception_ptr(std::move(error));
    }
    void DelayNext(double realSeconds) { next_.delay = realSeconds; }
    // Does it twice: a result arrives again, a payment is delivered again.
    void RepeatNext() { next_.times = 2; }

protected:
    // Does what the service was asked for, though not before the next frame: real ones are never faster.
    template <class Operation>
    auto Answer(Operation operation) -> Promise<std::invoke_result_t<Operation&>> {
        const Conduct conduct = std::exchange(next_, {});
        co_await RealSeconds(conduct.delay);
        if (conduct.error) std::rethrow_exception(conduct.error);
        for (int again = 1; again < conduct.times; ++again) operation();
        co_return operation();
    }

private:
    struct Conduct {
        std::exception_ptr error;
        double delay = 0;
        int times = 1;
    };
    Conduct next_;
};

}  // namespace Engine
