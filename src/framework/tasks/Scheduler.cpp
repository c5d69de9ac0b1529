/*
 * Holds the queued tasks and updates them in passes. RunTasks takes the whole list, updates it
 * without holding the lock, and puts the unfinished tasks back. The scheduler of the current
 * thread is kept in a thread-local weak pointer, through which BWTask::StartTask finds it.
 */
#include "framework/tasks/Scheduler.h"

#include <iterator>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/base/TypeName.h"
#include "framework/Logging.h"
#include "framework/tasks/BWTask.h"

namespace Brimwick {

namespace {

// Returns whether the task has ended.
bool UpdateTask(BWTask& task, TickInput input) {
    try {
        return task.UpdateTask(input).IsDone();
    } catch (...) {
        Engine::ReportError(
            std::make_exception_ptr(std::runtime_error("Task " + Engine::TypeName(typeid(task)) + " threw exception " +
                                                       Engine::MessageOf(std::current_exception()))));
        // A task that throws counts as ended, so the pass goes on and the task isn't updated
        // again.
        return true;
    }
}

}  // namespace

thread_local std::weak_ptr<Scheduler> Scheduler::current_scheduler_;

Scheduler::Scheduler() { Logging::Log("Created scheduler"); }

std::shared_ptr<Scheduler> Scheduler::CreateGlobalScheduler() {
    auto scheduler = std::make_shared<Scheduler>();
    current_scheduler_ = scheduler;
    return scheduler;
}

std::shared_ptr<Scheduler> Scheduler::GetThreadLocalScheduler() {
    if (auto current = current_scheduler_.lock()) return current;
    throw std::logic_error("this thread has no scheduler that could run a task");
}

void Scheduler::StartTask(std::shared_ptr<BWTask> task) {
    // Scheduler and state are set before the task is in the list, because another thread may
    // update it as soon as it's there.
    task->InternalSetScheduler(weak_from_this());
    task->InternalSetState(TaskState::Started);
    std::lock_guard guard(mutex_);
    tasks_.push_back(std::move(task));
    taskAdded_.notify_one();
}

void Scheduler::StartTask(std::shared_ptr<BWTask> task, std::function<void()> onRemoved) {
    BWTask* const pointer = task.get();
    // Wraps the task in a second shared_ptr whose deleter owns the original and calls onRemoved.
    // It runs when the last copy of the wrapper goes, so a copy kept elsewhere would delay the
    // call.
    StartTask({pointer, [task = std::move(task), onRemoved = std::move(onRemoved)](BWTask*) { onRemoved(); }});
}

void Scheduler::RunTasks(float dt) {
    std::vector<std::shared_ptr<BWTask>> running;
    {
        std::lock_guard guard(mutex_);
        // With the list swapped out, a task can queue others during its update without locking the
        // mutex twice or changing the list in use.
        running.swap(tasks_);
    }
    const auto previous = std::exchange(current_scheduler_, weak_from_this());
    std::erase_if(running, [dt](auto& task) { return UpdateTask(*task, {dt}); });
    current_scheduler_ = previous;

    std::lock_guard guard(mutex_);
    // Unfinished tasks stay ahead of new ones: A and C left over and D queued meanwhile give A, C,
    // D.
    std::move(tasks_.begin(), tasks_.end(), std::back_inserter(running));
    tasks_.swap(running);
}

bool Scheduler::MaybeWaitForMoreTasks() {
    std::unique_lock guard(mutex_);
    if (!tasks_.empty()) return false;
    taskAdded_.wait(guard, [this] { return !tasks_.empty(); });
    return true;
}

}  // namespace Brimwick
