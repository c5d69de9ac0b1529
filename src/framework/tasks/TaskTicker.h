#pragma once

#include <functional>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that calls a function once per period until it returns true.
class TaskTicker final : public BWTask {
public:
    // Its parameter is the period, or, without a period, the time since the last update.
    using Func = std::function<bool(float dt)>;

    explicit TaskTicker(Func func) : func_(std::move(func)) {}

    // With a period of 0 or less the function is called in every update.
    float GetPeriod() const { return period_; }
    void SetPeriod(float period);

    // Calls the function now, in addition to its regular calls.
    void RunNow(float dt = 0) { func_(dt); }

protected:
    TickOutput DoUpdateTask(TickInput input) override;

private:
    Func func_;
    float period_ = 0;
    float accumulated_dt_ = 0;
};

}  // namespace Brimwick
