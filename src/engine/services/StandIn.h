#pragma once

#include <exception>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/async/Routine.h"

namespace Engine {

// Base class of stand-ins: implementations of services that run without a server, for development and tests. They keep
// their state in the player's files, in the folder "services". Tests can make the next call fail, take longer or
// deliver twice.
class StandIn {
public:
    template <class Error>
    void FailNext(Error error) {
        next_.error = std::make_exception_ptr(std::move(error));
    }
    // The next operation takes place, but its caller doesn't learn of it.
    void LoseNextAnswer() { next_.isLost = true; }
    void DelayNext(double realSeconds) { next_.delay = realSeconds; }
    // Delivers the next result twice, as it happens with payments.
    void RepeatNext() { next_.times = 2; }

protected:
    // Runs the operation of a service call, in the next frame at the earliest, because real services aren't faster.
    template <class Operation>
    auto Answer(Operation operation) -> Promise<std::invoke_result_t<Operation&>> {
        const Behaviour behaviour = std::exchange(next_, {});
        co_await RealSeconds(behaviour.delay);
        if (behaviour.error) std::rethrow_exception(behaviour.error);
        for (int again = 1; again < behaviour.times; ++again) operation();
        if (behaviour.isLost) {
            operation();
            throw std::runtime_error("the answer was lost");
        }
        co_return operation();
    }

private:
    struct Behaviour {
        std::exception_ptr error;
        double delay = 0;
        int times = 1;
        bool isLost = false;
    };
    Behaviour next_;
};

}  // namespace Engine
