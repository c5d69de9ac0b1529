#include "engine/Time.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void Time::Reset() {
    delta_ = realDelta_ = 0;
    scale_ = 1;
    step_ = due_ = 0;
    now_ = realNow_ = 0;
    frame_ = 0;
}

void Time::Advance(float realSeconds) {
    realDelta_ = std::clamp(realSeconds, 0.0f, LongestFrame);
    delta_ = realDelta_ * scale_;
    stepsLeft_ = 0;
    if (step_ > 0) {
        // The nearest number, so that frames that are about a step long play one each.
        due_ += delta_ / step_;
        const float steps = std::clamp(std::round(due_), 0.0f, static_cast<float>(MostSteps));
        due_ = std::min(due_ - steps, 1.0f);
        stepsLeft_ = std::max(static_cast<int>(steps) - 1, 0);
        delta_ = steps > 0 ? step_ : 0;
    }
    realNow_ += realDelta_;
    now_ += delta_;
    ++frame_;
}

bool Time::AdvanceStep() {
    if (stepsLeft_ == 0) return false;
    --stepsLeft_;
    realDelta_ = 0;
    now_ += delta_;
    ++frame_;
    return true;
}

}  // namespace Engine
