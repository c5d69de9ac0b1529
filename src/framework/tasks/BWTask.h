#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

#include "engine/async/MainThread.h"
#include "engine/async/Workers.h"
#include "engine/base/Enum.h"
#include "framework/tasks/Scheduler.h"
#include "framework/tasks/TaskSignal.h"

namespace Brimwick {

ENGINE_ENUM(TaskState, std::int32_t,
            NotStarted,  // not queued yet
            Started,     // queued; its first update is to come
            Working, Stopped)

// A step of time: seconds on the main thread, whole milliseconds on a worker.
struct TickInput {
    float dt_ = 0;
};

// How much of the step a task used, and whether it is done. Less than 0 stands for the whole step.
struct TickOutput {
    static TickOutput Continue(float used = -1) { return {used, false}; }
    static TickOutput Done(float used = -1) { return {used, true}; }

    bool IsDone() const { return done_; }
    bool DidConsumeAll() const { return used_dt_slice_ < 0; }
    float GetUsedDtSlice() const { return used_dt_slice_; }

    float used_dt_slice_;
    bool done_;
};

// Work that a scheduler moves on by a step of time in each of its passes, until the task says that it is done. All that
// a task does, it does on its scheduler's thread. Made with std::make_shared.
class BWTask : public std::enable_shared_from_this<BWTask> {
public:
    BWTask() = default;
    BWTask(const BWTask&) = delete;
    BWTask& operator=(const BWTask&) = delete;
    virtual ~BWTask() = default;

    // On the scheduler of the calling thread.
    void StartTask();
    // Any thread may cancel a task; it ends with its next update.
    void CancelTask() { is_cancelled_ = true; }
    template <class Task>
    static void CancelAndReset(std::shared_ptr<Task>& task) {
        if (task) task->CancelTask();
        task = nullptr;
    }
    void End();

    bool IsCancelled() const { return is_cancelled_; }
    TaskState GetState() const { return state_; }
    std::shared_ptr<Scheduler> GetScheduler() const { return wscheduler_.lock(); }

    TaskSignal signal_started_;
    TaskSignal signal_ended_;  // follows signal_canceled_, too
    TaskSignal signal_canceled_;

    // Runs `func`, which has all it needs by value, on a worker thread. Only the main thread may call this: the promise
    // settles there.
    template <class Function>
    static auto MaybeRunConcurrently(Function func) {
        return Engine::Workers::Run(std::move(func));
    }

    // Calls `action` with every item and returns when all are done. Several threads share the work, if the device has
    // them. An error ends its thread's share; the first one, in the order of the list, goes on to the caller.
    template <class List, class Action>
    static void MaybeRunConcurrentlyOnList(List& list, Action action) {
        ForEachIndex(list.size(), [&](std::size_t index) { action(list[index]); });
    }

    static int NLogicalProcessors;

    // What follows is for schedulers and for tasks that run other tasks.
    TickOutput UpdateTask(TickInput input);
    void InternalSetScheduler(std::weak_ptr<Scheduler> scheduler) { wscheduler_ = std::move(scheduler); }
    void InternalSetState(TaskState state) { state_ = state; }
    void InternalCancel();
    void InternalEnd() { DoEnd(); }

protected:
    virtual void DoStart() { signal_started_(*this); }
    virtual TickOutput DoUpdateTask(TickInput input) = 0;
    virtual void DoEnd() { signal_ended_(*this); }
    virtual void DoCancel() { signal_canceled_(*this); }

private:
    static void ForEachIndex(std::size_t count, const std::function<void(std::size_t)>& action);

    std::weak_ptr<Scheduler> wscheduler_;
    std::atomic<TaskState> state_ = TaskState::NotStarted;
    std::atomic<bool> is_cancelled_ = false;
};

// Calls a function once.
class TaskCall final : public BWTask {
public:
    explicit TaskCall(Engine::Job action) : action_(std::move(action)) {}

protected:
    TickOutput DoUpdateTask(TickInput) override {
        action_();
        return TickOutput::Done();
    }

private:
    Engine::Job action_;
};

}  // namespace Brimwick
