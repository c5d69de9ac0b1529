#pragma once

#include <functional>
#include <memory>
#include <utility>

namespace Engine {

// A function to be called once. Unlike std::function it can hold what can't be copied.
class Job {
public:
    template <class Function>
    Job(Function function) : call_(std::make_unique<CallOf<Function>>(std::move(function))) {}

    void operator()() { call_->Run(); }

private:
    struct Call {
        virtual ~Call() = default;
        virtual void Run() = 0;
    };
    template <class Function>
    struct CallOf final : Call {
        explicit CallOf(Function function) : function(std::move(function)) {}
        void Run() override { function(); }
        Function function;
    };

    std::unique_ptr<Call> call_;
};

// The thread on which the game runs. Other threads post jobs, which run at the start of the next frame in the order in
// which they were posted.
class MainThread {
public:
    static void Post(Job job);
    static bool IsCurrent();

    struct State;
};

}  // namespace Engine
