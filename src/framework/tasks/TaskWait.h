#pragma once

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that is done after some seconds.
class TaskWait final : public BWTask {
public:
    explicit TaskWait(double seconds) : seconds_(seconds) {}

    double GetElapsedTime() const { return elapsed_; }

protected:
    TickOutput DoUpdateTask(TickInput input) override {
        const double remaining = seconds_ - elapsed_;
        elapsed_ += input.dt_;
        return elapsed_ >= seconds_ ? TickOutput::Done(static_cast<float>(remaining)) : TickOutput::Continue();
    }

private:
    double seconds_;
    double elapsed_ = 0;
};

// A task that is done at once.
class TaskNothing final : public BWTask {
protected:
    TickOutput DoUpdateTask(TickInput) override { return TickOutput::Done(0); }
};

}  // namespace Brimwick
