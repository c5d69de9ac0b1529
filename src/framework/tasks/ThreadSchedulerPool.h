#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "framework/tasks/ThreadScheduler.h"

namespace Brimwick {

class BWTask;

// Threads that run one task each. An idle one waits here for the next task; if there is none, a task gets a new thread.
class ThreadSchedulerPool {
public:
    static ThreadSchedulerPool& GetInstance();
    ~ThreadSchedulerPool() { Join(); }

    void StartTask(std::shared_ptr<BWTask> task);
    void ReturnThreadSchedulerToPool(ThreadScheduler& worker);

    // Idle threads end now, busy ones when they come back. Later tasks get new threads.
    void Kill();
    // Ends all threads and waits for them. A busy one gives its task up after the pass that it is in.
    void Join();

private:
    using Workers = std::vector<std::unique_ptr<ThreadScheduler>>;

    std::mutex lock_;
    std::vector<ThreadScheduler*> pool_;  // the idle ones; who came last goes first
    int n_created_ = 0;
    Workers workers_;
    Workers killed_;
};

}  // namespace Brimwick
