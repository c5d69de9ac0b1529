#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/AppState.h"
#include "engine/async/Workers.h"

namespace Engine {

// The queue of jobs and the threads that run them. Threads are started when they are needed, and stay until the app
// ends.
struct Workers::State : AppState<Workers::State> {
    ~State() { Stop(); }

    void Start(Job job);
    void Finish();
    // Waits for the running jobs and drops the others.
    void Stop();

    bool IsIdle() const { return jobs.empty() && idleThreads == threads.size(); }
    void Work();

    std::mutex lock;
    std::condition_variable jobAdded, allIdle;
    std::deque<Job> jobs;
    std::vector<std::thread> threads;
    std::size_t idleThreads = 0;
    bool stopping = false;
};

}  // namespace Engine
