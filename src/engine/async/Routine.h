#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"

namespace Engine {

class Component;
class RoutineCoroutine;

// A coroutine that a component owns and that ends with it. Component::StartRoutine runs it up to its first wait.
// It can await a promise, another routine, and what stands below.
class [[nodiscard]] Routine {
public:
    explicit Routine(std::coroutine_handle<RoutineCoroutine> coroutine) : coroutine_(coroutine) {}
    Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (coroutine_) coroutine_.destroy();
    }

    class Awaiter;
    Awaiter operator co_await() &&;

private:
    friend class RoutineRun;
    std::coroutine_handle<RoutineCoroutine> coroutine_;
};

class RoutineCoroutine {
public:
    Routine get_return_object() { return Routine(std::coroutine_handle<RoutineCoroutine>::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    auto final_suspend() const noexcept {
        struct End {
            bool await_ready() const noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<RoutineCoroutine> coroutine) const noexcept {
                return coroutine.promise().End();
            }
            void await_resume() const noexcept {}
        };
        return End{};
    }
    void unhandled_exception() noexcept { error = std::current_exception(); }
    void return_void() const {}

    RoutineRun* run = nullptr;       // the started routine that this one is part of
    std::coroutine_handle<> caller;  // the routine that awaits this one, if any
    std::exception_ptr error;

private:
    // What goes on now: the caller, unless the whole routine has been stopped.
    std::coroutine_handle<> End() const noexcept;
};

}  // namespace Engine

template <class... Parameters>
struct std::coroutine_traits<Engine::Routine, Parameters...> : Engine::CoroutineParameters<Parameters...> {
    using promise_type = Engine::RoutineCoroutine;
};

namespace Engine {

// Runs the awaited routine as a part of the one that awaits.
class [[nodiscard]] Routine::Awaiter {
public:
    explicit Awaiter(Routine routine) : routine_(std::move(routine)) {}

    bool await_ready() const { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<RoutineCoroutine> caller);
    void await_resume() const {
        if (auto error = routine_.coroutine_.promise().error) std::rethrow_exception(error);
    }

private:
    Routine routine_;
};

inline Routine::Awaiter Routine::operator co_await() && { return Awaiter(std::move(*this)); }

// A routine that was started. A Ref to it reads as none once it has ended, however it ended.
class RoutineRun final : public WeakTarget, public RingLink {
public:
    // Runs the routine up to its first wait. It ends with the ring of its owner; without one, at that wait.
    static Ref<RoutineRun> Start(Routine routine, RingLink* ownersRing);
    static void StopAll(RingLink& ownersRing);

    // Ends its waits and frees what its frame holds: at once, or at the next co_await if it is running now.
    void Stop();
    bool IsStopped() const { return stopped_; }

private:
    friend class CoroutineWaiter;
    explicit RoutineRun(Routine routine) : routine_(std::move(routine)) {}
    ~RoutineRun() = default;

    void Resume(std::coroutine_handle<> part);

    Routine routine_;
    bool running_ = false;
    bool stopped_ = false;
};

// Waits for a moment of a frame.
class [[nodiscard]] FrameAwaiter : public CoroutineWaiter {
public:
    enum class Until { NextFrame, EndOfFrame, Time, RealTime };

    FrameAwaiter(Until until, double seconds) : until_(until), seconds_(seconds) {}

    bool await_ready() const { return false; }
    template <class Coroutine>
    void await_suspend(std::coroutine_handle<Coroutine> coroutine) {
        Hold(coroutine);
        Enter();
    }
    void await_resume() const {}
    bool IsDue() const override;

private:
    void Enter();

    Until until_;
    double seconds_;
    double due_ = 0;
    std::int64_t frame_ = 0;
};

// After the next frame's updates.
inline FrameAwaiter NextFrame() { return {FrameAwaiter::Until::NextFrame, 0}; }
// When this frame has been drawn.
inline FrameAwaiter EndOfFrame() { return {FrameAwaiter::Until::EndOfFrame, 0}; }
// After so many seconds of play; they stretch and stop with the time scale.
inline FrameAwaiter Seconds(double seconds) { return {FrameAwaiter::Until::Time, seconds}; }
inline FrameAwaiter RealSeconds(double seconds) { return {FrameAwaiter::Until::RealTime, seconds}; }

}  // namespace Engine
