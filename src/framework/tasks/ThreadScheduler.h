#pragma once

#include <memory>
#include <string>
#include <thread>

#include "framework/tasks/Scheduler.h"

namespace Brimwick {

// A thread with a scheduler of its own. It runs pass after pass while there are tasks, and sleeps while there are none.
// Its passes count time in whole milliseconds.
class ThreadScheduler {
public:
    explicit ThreadScheduler(const std::string& threadName);
    // Waits for the thread, which ends as after Kill.
    ~ThreadScheduler();

    // The thread ends after its next pass; tasks that remain aren't updated again.
    void Kill();
    void SetName(const std::string& threadName);
    const std::shared_ptr<Scheduler>& GetScheduler() const { return scheduler_; }

private:
    void Work();

    std::shared_ptr<Scheduler> scheduler_ = std::make_shared<Scheduler>();
    bool need_to_quit_ = false;
    std::thread thread_;
};

}  // namespace Brimwick
