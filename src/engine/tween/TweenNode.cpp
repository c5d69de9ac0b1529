#include "engine/tween/TweenNode.h"

#include <cmath>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Errors.h"

namespace Engine {

namespace {

constexpr double MinDuration = 1e-9;  // avoids division by 0

}  // namespace

double TweenNode::LoopIndexAt(double time) const {
    return std::clamp(std::floor(time / std::max(duration_, MinDuration)), 0.0, LastLoopIndex());
}

bool TweenNode::PlaysBackwards(double loopIndex) const { return loop_ == Loop::Yoyo && std::fmod(loopIndex, 2) == 1; }

float TweenNode::LoopProgress(double time, double loopIndex) const {
    const auto progress = static_cast<float>(std::clamp(time / std::max(duration_, MinDuration) - loopIndex, 0.0, 1.0));
    return Eased(ease_, PlaysBackwards(loopIndex) ? 1 - progress : progress);
}

float TweenNode::ProgressAt(double time) const {
    const double loopIndex = LoopIndexAt(time);
    return LoopProgress(time, loopIndex) + (loop_ == Loop::Incremental ? static_cast<float>(loopIndex) : 0);
}

TweenNode::Objects TweenNode::CheckObjects() const {
    if (!object_.HasTarget() && !target_.HasTarget()) return Objects::None;
    const bool destroyed = (object_.HasTarget() && !object_.IsAlive()) || (target_.HasTarget() && !target_.IsAlive());
    return destroyed ? Objects::Destroyed : Objects::Alive;
}

// If a callback kills the tween, only the callbacks for AtKill are called after it.
void TweenNode::Call(Moment moment) {
    const auto& callbacks = callbacks_[moment];
    for (std::size_t i = 0, count = callbacks.size(); i < count && !IsOrphaned(); ++i) {
        if (state_ == State::Ended && moment != AtKill) return;
        const auto callback = callbacks[i];  // a copy, because it may add others
        CatchAndReport(callback);
    }
}

// A callback that jumps to another time causes another step. It isn't called for that one, or it would never end.
void TweenNode::CallOnStep() {
    if (isInOnStep_) return;
    isInOnStep_ = true;
    Call(AtStep);
    isInOnStep_ = false;
}

void TweenNode::Advance(double seconds) {
    if (IsOrphaned()) return End();
    if (paused_ || seconds * timeScale_ == 0) return;
    time_ += seconds * timeScale_;
    while (nextEvent_ <= time_ + Time::Tolerance && !paused_) {
        const double at = nextEvent_;
        ProcessNextEvent();
        if (paused_) time_ = std::min(time_, at);
    }
    if (state_ == State::Playing && !paused_) StepTo(time_);
}

void TweenNode::UpdateNextEvent() {
    switch (state_) {
        case State::Waiting:
            nextEvent_ = 0;
            break;
        case State::Playing:
            nextEvent_ = NextEventTime();
            break;
        default:
            nextEvent_ = Never;
    }
}

void TweenNode::ProcessNextEvent() {
    if (state_ == State::Waiting) {
        state_ = State::Playing;
        UpdateNextEvent();
        Call(AtStart);
    } else if (!ProcessInnerEvent()) {
        Finish();
    }
    UpdateNextEvent();
}

// Reads the start value before the first step and after OnStart, which may change it.
void TweenNode::StepTo(double time) {
    if (IsOrphaned()) return End();
    if (!std::exchange(hasStart_, true)) ReadStart();
    Apply(time);
    CallOnStep();
}

void TweenNode::Finish() {
    finishing_ = true;
    StepTo(Never);
    finishing_ = false;
    if (state_ != State::Playing) return;  // killed or rewound by this last step
    state_ = State::Done;
    Call(AtComplete);
    if (!sequence_) End();
}

void TweenNode::JumpTo(double time) {
    const State state = time <= 0 ? State::Waiting : time < Length() ? State::Playing : State::Done;
    const bool isThere = state == state_ && state != State::Playing;
    if (state_ == State::Ended || isThere || (state_ == State::Waiting && !hasStart_)) return;
    if (IsOrphaned()) return End();
    state_ = state;
    Jump(state == State::Done ? Never : time);
    UpdateNextEvent();
    CallOnStep();
}

void TweenNode::Restart() {
    if (state_ == State::Ended) return;
    state_ = State::Waiting;
    hasStart_ = false;
    UpdateNextEvent();
}

// Forwards it processes events like a long frame; backwards it jumps. It never reaches the end: that is left to the
// next update.
void TweenNode::GoTo(double time) {
    if (state_ == State::Done) return;
    time = std::clamp(time, 0.0, Length());
    const bool back = time < time_;
    time_ = time;
    if (back) return JumpTo(time);
    while (nextEvent_ < time_ - Time::Tolerance) ProcessNextEvent();
    if (state_ == State::Playing) StepTo(time_);
}

void TweenNode::Complete() {
    while (!finishing_ && (state_ == State::Waiting || state_ == State::Playing)) {
        if (IsEndless()) loops_ = static_cast<int>(LoopIndexAt(time_)) + 1;
        ProcessNextEvent();
    }
}

void TweenNode::SetPaused(bool paused) {
    if (paused_ == paused) return;
    paused_ = paused;
    Call(paused ? AtPause : AtPlay);
}

void TweenNode::End() {
    if (state_ == State::Ended) return;
    state_ = State::Ended;
    nextEvent_ = Never;
    ExpireRefs();
    IdLink::Unlink();
    TargetLink::Unlink();
    EndParts();
    Call(AtKill);
    if (done_) done_->Resolve();
}

}  // namespace Engine
