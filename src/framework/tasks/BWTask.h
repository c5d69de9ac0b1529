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
            Started,     // queued, but not updated yet
            Working, Stopped)

// The time since the last update: seconds on the main thread, whole milliseconds on worker threads.
struct TickInput {
    float dt_ = 0;
};

// The result of an update: how much of the time step the task used, and whether it is done. A negative time stands for
// the whole step.
struct TickOutput {
    static TickOutput Continue(float used = -1) { return {used, false}; }
    static TickOutput Done(float used = -1) { return {used, true}; }

    bool IsDone() const { return done_; }
    bool DidConsumeAll() const { return used_dt_slice_ < 0; }
    float GetUsedDtSlice() const { return used_dt_slice_; }

    float used_dt_slice_;
    bool done_;
};

// Base class of tasks: work that a scheduler updates in each of its passes until it is done. A task runs on its
// scheduler's thread. It must be created with std::make_shared.
class BWTask : public std::enable_shared_from_this<BWTask> {
public:
    BWTask() = default;
    BWTask(const BWTask&) = delete;
    BWTask& operator=(const BWTask&) = delete;
    virtual ~BWTask() = default;

    // Queues the task on the scheduler of the calling thread.
    void StartTask();
    // Any thread may cancel a task. It ends with its next update.
    void CancelTask() { is_cancelled_ = true; }
    template <class Task>
    static void CancelAndReset(std::shared_ptr<Task>& task) {
        if (task) task->CancelTask();
        task = nullptr;
    }
    void End();

    bool IsCancelled() const { return is_cancelled_; }
    TaskState GetState() const { return state_; }
    std::shared_ptr<Scheduler> GetScheduler() const { return scheduler_.lock(); }

    TaskSignal signal_started_;
    TaskSignal signal_ended_;  // also raised after signal_canceled_
    TaskSignal signal_canceled_;

    // Runs `func` on a worker thread. It must capture its data by value. Only the main thread may call this, and the
    // promise settles there.
    template <class Function>
    static auto MaybeRunConcurrently(Function func) {
        return Engine::Workers::Run(std::move(func));
    }

    // Calls `action` with each item on several threads, and returns when all are done. After an exception a thread
    // skips its remaining items. The first exception, in the order of the list, is rethrown.
    template <class List, class Action>
    static void MaybeRunConcurrentlyOnList(List& list, Action action) {
        ForEachIndex(list.size(), [&](std::size_t index) { action(list[index]); });
    }

    static int NLogicalProcessors;

    // The following functions are for schedulers and for tasks that run other tasks.
    TickOutput UpdateTask(TickInput input);
    void InternalSetScheduler(std::weak_ptr<Scheduler> scheduler) { scheduler_ = std::move(scheduler); }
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

    std::weak_ptr<Scheduler> scheduler_;
    std::atomic<TaskState> state_ = TaskState::NotStarted;
    std::atomic<bool> is_cancelled_ = false;
};

// A task that calls a function once.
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
