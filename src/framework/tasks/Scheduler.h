#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace Brimwick {

class BWTask;

// A task scheduler. Each pass updates all its tasks once, in the order in which they were queued. One thread runs the
// passes, and any thread may queue tasks. It must be created with std::make_shared.
class Scheduler : public std::enable_shared_from_this<Scheduler> {
public:
    Scheduler();

    // Creates a scheduler and makes it the calling thread's current one. It lives as long as the returned pointer.
    static std::shared_ptr<Scheduler> CreateGlobalScheduler();
    // Returns the calling thread's current scheduler. Throws if it has none.
    static std::shared_ptr<Scheduler> GetThreadLocalScheduler();

    void StartTask(std::shared_ptr<BWTask> task);
    // Calls `onRemoved` when the scheduler has removed the task, also after an exception.
    void StartTask(std::shared_ptr<BWTask> task, std::function<void()> onRemoved);
    // Runs one pass. Tasks that are queued meanwhile wait for the next.
    void RunTasks(float dt);
    // Sleeps until there is a task. Returns false if there was one already.
    bool MaybeWaitForMoreTasks();

private:
    static thread_local std::weak_ptr<Scheduler> current_scheduler_;

    std::mutex mutex_;  // guards tasks_
    std::condition_variable taskAdded_;
    std::vector<std::shared_ptr<BWTask>> tasks_;
};

}  // namespace Brimwick
