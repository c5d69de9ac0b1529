#pragma once

#include <cstdint>

#include "engine/AppState.h"
#include "engine/Time.h"

namespace Engine {

// What Time keeps while an app runs.
struct Time::State : AppState<Time::State> {
    void Advance(float realSeconds);
    // Begins the frame's next step; false if it has none. No real time passes in it.
    bool AdvanceStep();
    // To be called before the step's updates: no game time passes in it if the game was paused meanwhile.
    void CancelPausedStep();
    void BeginFrame();

    // Inline, because it is called for each tween.
    float DeltaSince(std::int64_t beginFrame, bool isReal) const {
        if (beginFrame == frame) return 0;
        if (isReal) return realDelta;
        return beginFrame <= playedFrame ? delta : 0;
    }

    float delta = 0, realDelta = 0, scale = 1;
    float step = 0, pendingSteps = 0;
    int stepsLeft = 0;  // in this frame
    double now = 0, realNow = 0;
    std::int64_t frame = 0;
    std::int64_t playedFrame = 0;  // the last frame before this one in which game time passed
};

}  // namespace Engine
