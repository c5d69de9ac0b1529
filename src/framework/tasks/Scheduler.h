#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace Brimwick {

class BWTask;

// Updates its tasks once per pass, in the order in which they were queued. One thread runs the passes; any thread may
// queue tasks. Made with std::make_shared.
class Scheduler : public std::enable_shared_from_this<Scheduler> {
public:
    Scheduler();

    // A scheduler that becomes the calling thread's current one, for as long as somebody keeps it.
    static std::shared_ptr<Scheduler> CreateGlobalScheduler();
    // The calling thread's current one. Throws if it has none: before the first was created, and on foreign threads.
    static std::shared_ptr<Scheduler> GetThreadLocalScheduler();

    void StartTask(std::shared_ptr<BWTask> task);
    // `whenGone` runs as soon as the scheduler lets go of the task, however that ended: also after an exception.
    void StartTask(std::shared_ptr<BWTask> task, std::function<void()> whenGone);
    // One pass. What is queued meanwhile waits for the next.
    void RunTasks(float dt);
    // Sleeps until there is a task. False if there was one already.
    bool MaybeWaitForMoreTasks();

private:
    static thread_local std::weak_ptr<Scheduler> current_scheduler_;

    std::mutex syncPrimitive;  // guards the tasks
    std::condition_variable wake_;
    std::vector<std::shared_ptr<BWTask>> tasks_;
};

}  // namespace Brimwick
