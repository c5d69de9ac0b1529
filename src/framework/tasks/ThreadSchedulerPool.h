#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "framework/tasks/ThreadScheduler.h"

namespace Brimwick {

class BWTask;

// A pool of threads that run one task each. A task gets an idle thread, or a new one if all are busy.
class ThreadSchedulerPool {
public:
    static ThreadSchedulerPool& GetInstance();
    ~ThreadSchedulerPool() { Join(); }

    void StartTask(std::shared_ptr<BWTask> task);
    void ReturnThreadSchedulerToPool(ThreadScheduler& worker);

    // Ends idle threads now and busy ones when their task is done. Later tasks get new threads.
    void Kill();
    // Ends all threads and waits for them. Tasks that are still running aren't updated again.
    void Join();

private:
    using Workers = std::vector<std::unique_ptr<ThreadScheduler>>;

    std::mutex lock_;
    std::vector<ThreadScheduler*> pool_;  // idle threads; the last one is used first
    int n_created_ = 0;
    Workers workers_;
    Workers killed_;
};

}  // namespace Brimwick
