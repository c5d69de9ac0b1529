/*
 * Turns the real time of a frame into game time, in one piece or in fixed steps. Advance begins
 * the frame and its first step, AdvanceStep each further one until it returns false, and
 * CancelPausedStep can empty the step just begun.
 */
#include "engine/Time.h"

#include <algorithm>
#include <cmath>

#include "engine/TimeState.h"

namespace Engine {

namespace {

constexpr int MaxSteps = 8;  // per frame; if a device needs more, the game runs slower

}  // namespace

float Time::Delta() { return State::Instance().delta; }
float Time::RealDelta() { return State::Instance().realDelta; }
double Time::Now() { return State::Instance().now; }
double Time::RealNow() { return State::Instance().realNow; }
std::int64_t Time::Frame() { return State::Instance().frame; }

float Time::DeltaSince(std::int64_t beginFrame, bool isReal) {
    return State::Instance().DeltaSince(beginFrame, isReal);
}

float Time::Scale() { return State::Instance().scale; }
void Time::SetScale(float scale) { State::Instance().scale = ClampSpeed(scale); }

float Time::Step() { return State::Instance().step; }
void Time::SetStep(float seconds) {
    State::Instance().step = seconds;
    // The remainder is counted in steps of the old length.
    State::Instance().pendingSteps = 0;
}

void Time::State::Advance(float realSeconds) {
    BeginFrame();
    realDelta = realSeconds > 0 ? std::min(realSeconds, LongestFrame) : 0;  // 0 for NaN
    delta = realDelta * scale;
    stepsLeft = 0;
    if (step > 0 && delta > 0) {
        // Rounds, so that frames about as long as a step run one step each.
        pendingSteps += delta / step;
        // A frame of 1.4 steps runs 1 and keeps 0.4; the next such frame has 1.8, runs 2 and keeps
        // -0.2.
        const int steps = std::clamp(static_cast<int>(std::round(pendingSteps)), 0, MaxSteps);
        // Of 10 pending steps 8 run and only 1 is kept, so a slow device doesn't pile up a
        // backlog.
        pendingSteps = std::min(pendingSteps - static_cast<float>(steps), 1.0f);
        stepsLeft = std::max(steps - 1, 0);
        delta = steps > 0 ? step : 0;
    }
    realNow += realDelta;
    now += delta;
}

bool Time::State::AdvanceStep() {
    if (stepsLeft == 0 || scale == 0) return false;
    --stepsLeft;
    BeginFrame();
    realDelta = 0;
    now += delta;
    return true;
}

void Time::State::CancelPausedStep() {
    if (scale > 0) return;
    // Takes back what Advance or AdvanceStep has added already.
    now -= delta;
    delta = 0;
}

void Time::State::BeginFrame() {
    // Must run before delta is overwritten, because it still belongs to the frame that ends here.
    if (delta > 0) playedFrame = frame;
    ++frame;
}

}  // namespace Engine
