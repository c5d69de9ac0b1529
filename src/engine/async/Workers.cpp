/*
 * Runs queued jobs on a growing set of threads. One lock guards the queue, the counters and the
 * thread list, but is released while a job runs.
 */
#include "engine/async/Workers.h"

#include <algorithm>

#include "engine/async/WorkersState.h"

namespace Engine {

void Workers::Start(Job job) { State::Instance().Start(std::move(job)); }
void Workers::Finish() { State::Instance().Finish(); }

void Workers::State::Start(Job job) {
    std::lock_guard guard(lock);
    if (stopping) return;
    jobs.push_back(std::move(job));
    // The new job counts already: with one idle thread and two queued jobs, another thread starts.
    if (idleThreads < jobs.size() && threads.size() < std::max(2u, std::thread::hardware_concurrency())) {
        threads.emplace_back([this] { Work(); });
    }
    jobAdded.notify_one();
}

void Workers::State::Finish() {
    std::unique_lock guard(lock);
    allIdle.wait(guard, [this] { return IsIdle(); });
}

void Workers::State::Stop() {
    // Outlives the guard, so that the jobs' destructors run without the lock.
    std::deque<Job> dropped;
    {
        std::lock_guard guard(lock);
        stopping = true;
        dropped.swap(jobs);
    }
    jobAdded.notify_all();
    for (std::thread& thread : threads) thread.join();
    threads.clear();
    stopping = false;
}

void Workers::State::Work() {
    std::unique_lock guard(lock);
    while (true) {
        // A new thread counts as busy until it gets here, so Finish waits for it too.
        ++idleThreads;
        if (IsIdle()) allIdle.notify_all();
        jobAdded.wait(guard, [this] { return stopping || !jobs.empty(); });
        --idleThreads;
        if (stopping) return;
        Job job = std::move(jobs.front());
        jobs.pop_front();
        guard.unlock();
        job();
        guard.lock();
    }
}

}  // namespace Engine
