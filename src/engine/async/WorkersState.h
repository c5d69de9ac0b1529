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

// Threads start with the first job, and wait for more until the app ends.
struct Workers::State : AppState<Workers::State> {
    ~State() { Stop(); }

    void Start(Job job);
    void Finish();
    // Waits for the jobs that are under way and drops the others.
    void Stop();

    bool IsResting() const { return jobs.empty() && idle == threads.size(); }
    void Work();

    std::mutex lock;
    std::condition_variable wake, rest;
    std::deque<Job> jobs;
    std::vector<std::thread> threads;
    std::size_t idle = 0;
    bool stopping = false;
};

}  // namespace Engine
