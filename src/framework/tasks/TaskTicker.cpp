#include "framework/tasks/TaskTicker.h"

#include <algorithm>

namespace Brimwick {

void TaskTicker::SetPeriod(float period) {
    period_ = std::max(period, 0.0f);
    if (period_ == 0) accumulated_dt_ = 0;
    while (accumulated_dt_ > period_) accumulated_dt_ -= period_;
}

TickOutput TaskTicker::DoUpdateTask(TickInput input) {
    if (period_ == 0) return func_(input.dt_) ? TickOutput::Done() : TickOutput::Continue();
    accumulated_dt_ += input.dt_;
    // Ticks up to a tenth of the period early, so that uneven frames don't skip a tick. The function may change the
    // period.
    while (accumulated_dt_ > 0.9f * period_) {
        accumulated_dt_ -= period_;
        if (func_(period_)) return TickOutput::Done();
    }
    return TickOutput::Continue();
}

}  // namespace Brimwick
