#include "engine/Time.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void Time::Reset() {
    delta_ = realDelta_ = 0;
    scale_ = 1;
    step_ = due_ = 0;
    now_ = realNow_ = 0;
    frame_ = playedFrame_ = 0;
}

void Time::Advance(float realSeconds) {
    BeginFrame();
    realDelta_ = std::clamp(realSeconds, 0.0f, LongestFrame);
    delta_ = realDelta_ * scale_;
    stepsLeft_ = 0;
    if (step_ > 0 && delta_ > 0) {
        // The nearest number, so that frames that are about a step long play one each.
        due_ += delta_ / step_;
        const int steps = std::clamp(static_cast<int>(std::round(due_)), 0, MaxSteps);
        due_ = std::min(due_ - static_cast<float>(steps), 1.0f);
        stepsLeft_ = std::max(steps - 1, 0);
        delta_ = steps > 0 ? step_ : 0;
    }
    realNow_ += realDelta_;
    now_ += delta_;
}

bool Time::AdvanceStep() {
    if (stepsLeft_ == 0 || scale_ == 0) return false;
    --stepsLeft_;
    BeginFrame();
    realDelta_ = 0;
    now_ += delta_;
    return true;
}

void Time::BeginFrame() {
    if (delta_ > 0) playedFrame_ = frame_;
    ++frame_;
}

}  // namespace Engine
