#pragma once

#include <memory>
#include <string>
#include <thread>

#include "framework/tasks/Scheduler.h"

namespace Brimwick {

// A thread with its own scheduler. It runs passes while there are tasks, and sleeps while there are none. The time
// steps of its tasks are in whole milliseconds.
class ThreadScheduler {
public:
    explicit ThreadScheduler(const std::string& threadName);
    // Ends the thread as Kill does, and waits for it.
    ~ThreadScheduler();

    // Ends the thread after its next pass. Remaining tasks aren't updated again.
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
