#pragma once

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// Lets time pass.
class TaskWait final : public BWTask {
public:
    explicit TaskWait(double seconds) : wait_until_(seconds) {}

    double GetElapsedTime() const { return acc_seconds_; }

protected:
    TickOutput DoUpdateTask(TickInput input) override {
        const double missing = wait_until_ - acc_seconds_;
        acc_seconds_ += input.dt_;
        return acc_seconds_ >= wait_until_ ? TickOutput::Done(static_cast<float>(missing)) : TickOutput::Continue();
    }

private:
    double wait_until_;
    double acc_seconds_ = 0;
};

// Is done at once.
class TaskNothing final : public BWTask {
protected:
    TickOutput DoUpdateTask(TickInput) override { return TickOutput::Done(0); }
};

}  // namespace Brimwick
