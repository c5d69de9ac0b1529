#include "engine/Time.h"

#include <algorithm>

namespace Engine {

void Time::Reset() {
    delta_ = realDelta_ = 0;
    scale_ = 1;
    now_ = realNow_ = 0;
    frame_ = 0;
}

void Time::Advance(float realSeconds) {
    realDelta_ = std::clamp(realSeconds, 0.0f, LongestFrame);
    delta_ = realDelta_ * scale_;
    realNow_ += realDelta_;
    now_ += delta_;
    ++frame_;
}

}  // namespace Engine
