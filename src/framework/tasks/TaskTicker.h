#pragma once

#include <functional>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// Calls a function once per period until it returns true.
class TaskTicker final : public BWTask {
public:
    // Gets the time that has passed: the period, or the step of an update if there is none.
    using Func = std::function<bool(float dt)>;

    explicit TaskTicker(Func func) : func_(std::move(func)) {}

    // 0 or less stands for every update.
    float GetPeriod() const { return period_; }
    void SetPeriod(float period);

    // Calls the function now, besides its regular calls.
    void RunNow(float dt = 0) { func_(dt); }

protected:
    TickOutput DoUpdateTask(TickInput input) override;

private:
    Func func_;
    float period_ = 0;
    float accumulated_dt_ = 0;
};

}  // namespace Brimwick
