/*
 * Collects jobs from any thread under a lock and runs them in order.
 */
#include "engine/async/MainThread.h"

#include "engine/async/MainThreadState.h"
#include "engine/base/Errors.h"

namespace Engine {

void MainThread::Post(Job job) {
    State& state = State::Instance();
    std::lock_guard guard(state.lock);
    state.posted.push_back(std::move(job));
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == State::Instance().thread; }

void MainThread::State::RunPosted() {
    std::vector<Job> jobs;
    {
        // Jobs run after the lock is released, because one that calls Post would otherwise
        // deadlock.
        std::lock_guard guard(lock);
        jobs.swap(posted);
    }
    for (Job& job : jobs) CatchAndReport(job);
}

}  // namespace Engine
