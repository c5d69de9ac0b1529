/*
 * Runs a scheduler's passes on a thread of its own until a task sets the quit flag. Work loops
 * there from construction on, other threads hand it tasks through the scheduler, and the
 * destructor queues the quit task before it joins.
 */
#include "framework/tasks/ThreadScheduler.h"

#include <pthread.h>

#include <algorithm>
#include <chrono>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

ThreadScheduler::ThreadScheduler(const std::string& threadName) : thread_([this] { Work(); }) { SetName(threadName); }

ThreadScheduler::~ThreadScheduler() {
    Kill();
    thread_.join();
}

void ThreadScheduler::Kill() {
    // Set by a task, the flag is written on the same thread that reads it in Work, so it needs no
    // lock.
    scheduler_->StartTask(std::make_shared<TaskCall>([this] { need_to_quit_ = true; }));
}

void ThreadScheduler::SetName(const std::string& threadName) {
    // The system allows 15 characters. The last ones are kept, because they differ between threads.
    const std::size_t start = threadName.size() - std::min<std::size_t>(threadName.size(), 15);
    pthread_setname_np(thread_.native_handle(), threadName.c_str() + start);
}

void ThreadScheduler::Work() {
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    const auto elapsedMilliseconds = [start] {
        return std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start).count();
    };
    auto previous = elapsedMilliseconds();
    while (true) {
        const auto now = elapsedMilliseconds();
        scheduler_->RunTasks(static_cast<float>(now - previous));
        if (need_to_quit_) return;
        const bool slept = scheduler_->MaybeWaitForMoreTasks();
        // Passes at 100 and 116 ms give a step of 16. After a sleep until 500 the next step counts
        // from 500.
        previous = slept ? elapsedMilliseconds() : now;  // the time step doesn't include sleep
    }
}

}  // namespace Brimwick
