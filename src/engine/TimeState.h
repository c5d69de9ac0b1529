#pragma once

#include <cstdint>

#include "engine/AppState.h"
#include "engine/Time.h"

namespace Engine {

struct Time::State : AppState<Time::State> {
    void Advance(float realSeconds);
    // Goes on to the frame's next step, if it has another; no real time passes in that.
    bool AdvanceStep();
    void BeginFrame();

    float delta = 0, realDelta = 0, scale = 1;
    float step = 0, dueSteps = 0;
    int stepsLeft = 0;  // of this frame
    double now = 0, realNow = 0;
    std::int64_t frame = 0;
    std::int64_t playedFrame = 0;  // the last one before this in which play time passed
};

}  // namespace Engine
