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

// A coroutine that belongs to a component and is destroyed with it. Component::StartRoutine runs it up to its first
// co_await. It can await promises, other routines, and the functions at the end of this file.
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

// The promise type of a Routine, as C++ requires it for coroutines.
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

    RoutineRun* run = nullptr;       // the started routine that this one is a part of
    std::coroutine_handle<> caller;  // the routine that awaits this one, if any
    std::exception_ptr error;

private:
    // The coroutine to resume next: the caller, unless the routine has been stopped.
    std::coroutine_handle<> End() const noexcept;
};

}  // namespace Engine

template <class... Parameters>
struct std::coroutine_traits<Engine::Routine, Parameters...> : Engine::CoroutineParameters<Parameters...> {
    using promise_type = Engine::RoutineCoroutine;
};

namespace Engine {

// Runs the awaited routine as a part of the one that awaits it.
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

// A running routine. A Ref to it becomes null once the routine has ended or was stopped.
class RoutineRun final : public WeakTarget, public ListNode {
public:
    // Runs the routine up to its first co_await, and adds it to the list of its owner's routines. Without a list it
    // ends there.
    static Ref<RoutineRun> Start(Routine routine, ListNode* ownersRoutines, bool followsRealTime);
    static void StopAll(ListNode& ownersRoutines);

    // Cancels the routine and destroys its frame: now, or at the next co_await if it is running.
    void Stop();
    bool IsStopped() const { return stopped_; }
    bool FollowsRealTime() const { return realTime_; }

private:
    friend class CoroutineWaiter;
    RoutineRun(Routine routine, bool realTime) : routine_(std::move(routine)), realTime_(realTime) {}
    ~RoutineRun() = default;

    void Resume(std::coroutine_handle<> part);

    Routine routine_;
    const bool realTime_;
    bool running_ = false;
    bool stopped_ = false;
};

// Waits for a later point of this frame, a later frame or a time.
class [[nodiscard]] FrameAwaiter : public CoroutineWaiter {
public:
    enum class Until { NextFrame, EndOfFrame, Time, RealTime };

    FrameAwaiter(Until until, double seconds) : until_(until), seconds_(seconds) {}

    bool await_ready() const { return false; }
    template <class Coroutine>
    void await_suspend(std::coroutine_handle<Coroutine> coroutine) {
        SetCoroutine(coroutine);
        StartWaiting();
    }
    void await_resume() const {}
    bool IsReady() const override;

private:
    void StartWaiting();

    Until until_;
    double seconds_;
    double endTime_ = 0;      // in seconds since the app began
    std::int64_t frame_ = 0;  // in which the wait began
};

// Resumes after OnUpdate of the next frame.
inline FrameAwaiter NextFrame() { return {FrameAwaiter::Until::NextFrame, 0}; }
// Resumes when this frame has been drawn.
inline FrameAwaiter EndOfFrame() { return {FrameAwaiter::Until::EndOfFrame, 0}; }
// Resumes after so many seconds of game time, or of real time in a routine of a UI component.
inline FrameAwaiter Seconds(double seconds) { return {FrameAwaiter::Until::Time, seconds}; }
inline FrameAwaiter RealSeconds(double seconds) { return {FrameAwaiter::Until::RealTime, seconds}; }

}  // namespace Engine
