#include "engine/tween/TweenNode.h"

#include <cmath>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Errors.h"

namespace Engine {

namespace {

constexpr double ShortestPass = 1e-9;  // to divide by

}  // namespace

double TweenNode::PassAt(double time) const {
    return std::clamp(std::floor(time / std::max(duration_, ShortestPass)), 0.0, LastPass());
}

bool TweenNode::GoesBack(double pass) const { return loop_ == Loop::Yoyo && std::fmod(pass, 2) == 1; }

float TweenNode::PassProgress(double time, double pass) const {
    const auto progress = static_cast<float>(std::clamp(time / std::max(duration_, ShortestPass) - pass, 0.0, 1.0));
    return Eased(ease_, GoesBack(pass) ? 1 - progress : progress);
}

float TweenNode::ProgressAt(double time) const {
    const double pass = PassAt(time);
    return PassProgress(time, pass) + (loop_ == Loop::Incremental ? static_cast<float>(pass) : 0);
}

TweenNode::Objects TweenNode::ObjectsLeft() const {
    if (!object_.Attached() && !target_.Attached()) return Objects::None;
    const bool gone = (object_.Attached() && !object_.Alive()) || (target_.Attached() && !target_.Alive());
    return gone ? Objects::Gone : Objects::Alive;
}

// Any of them may kill it; then only those for that moment follow.
void TweenNode::Call(Moment moment) {
    const auto& callbacks = callbacks_[moment];
    for (std::size_t i = 0, count = callbacks.size(); i < count && !IsOrphaned(); ++i) {
        if (state_ == State::Ended && moment != AtKill) return;
        const auto callback = callbacks[i];  // which may add others
        Guarded(callback);
    }
}

void TweenNode::Advance(double seconds) {
    if (IsOrphaned()) return End();
    if (paused_ || seconds * timeScale_ == 0) return;
    time_ += seconds * timeScale_;
    while (nextEvent_ <= time_ + Time::Tolerance && !paused_) {
        const double at = nextEvent_;
        PassNextEvent();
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

void TweenNode::PassNextEvent() {
    if (state_ == State::Waiting) {
        state_ = State::Playing;
        UpdateNextEvent();
        Call(AtStart);
    } else if (!PassInnerEvent()) {
        Finish();
    }
    UpdateNextEvent();
}

// The start is read before the first step and after OnStart, which may set it.
void TweenNode::StepTo(double time) {
    if (IsOrphaned()) return End();
    if (!std::exchange(hasStart_, true)) ReadStart();
    Show(time);
    Call(AtStep);
}

void TweenNode::Finish() {
    finishing_ = true;
    StepTo(Never);
    finishing_ = false;
    if (state_ != State::Playing) return;  // killed or turned back by this last step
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
    Call(AtStep);
}

void TweenNode::Restart() {
    if (state_ == State::Ended) return;
    state_ = State::Waiting;
    hasStart_ = false;
    UpdateNextEvent();
}

// Forwards it is a long frame, backwards a jump. Its end is left to the next update.
void TweenNode::GoTo(double time) {
    if (state_ == State::Done) return;
    time = std::clamp(time, 0.0, Length());
    const bool back = time < time_;
    time_ = time;
    if (back) return JumpTo(time);
    while (nextEvent_ < time_ - Time::Tolerance) PassNextEvent();
    if (state_ == State::Playing) StepTo(time_);
}

void TweenNode::Complete() {
    while (!finishing_ && (state_ == State::Waiting || state_ == State::Playing)) {
        if (IsEndless()) loops_ = static_cast<int>(PassAt(time_)) + 1;
        PassNextEvent();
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
    IdLink::Leave();
    TargetLink::Leave();
    EndParts();
    Call(AtKill);
    if (done_) done_->Resolve();
}

}  // namespace Engine
