#include "engine/tween/SequenceNode.h"

#include <stdexcept>

#include "engine/tween/Tweens.h"

namespace Engine {

void SequenceNode::RequireNotStarted() const {
    if (state_ != State::Waiting || sequence_) throw std::logic_error("a sequence can't grow once it plays");
}

void SequenceNode::Insert(double at, TweenNode& tween) {
    RequireNotStarted();
    if (tween.state_ != State::Waiting || tween.sequence_ || &tween == this) {
        throw std::logic_error("a tween can't join a sequence once it plays");
    }
    tween.sequence_ = this;
    realTime_ |= tween.realTime_;
    tween.IdLink::Unlink();
    tween.TargetLink::Unlink();
    if (tween.loops_ == Endless) tween.loops_ = 1;

    const double start = at - tween.time_;  // its delay comes first
    lastAt_ = at;
    duration_ = std::max(duration_, start + tween.Length());
    auto position = std::upper_bound(parts_.begin(), parts_.end(), start,
                                     [](double start, const Part& other) { return start < other.at; });
    parts_.insert(position, {start, Tweens::Instance().Take(tween)});
}

void SequenceNode::AppendPause(double seconds) {
    RequireNotStarted();
    lastAt_ = duration_;
    duration_ += std::max(0.0, seconds);
}

// The part with the next event. Among several at the same time it is the one that started first, so that a tween ends
// before the next one begins.
const SequenceNode::Part* SequenceNode::NextPart() const {
    const Part* next = nullptr;
    double eventTime = Never;
    for (const Part& part : parts_) {
        if (part.EventTime() >= eventTime) continue;
        next = &part;
        eventTime = part.EventTime();
    }
    return next;
}

double SequenceNode::NextEventTime() const {
    const Part* next = KeepsTime() ? NextPart() : nullptr;
    return loopIndex_ * duration_ + (next ? next->EventTime() : duration_);
}

bool SequenceNode::ProcessInnerEvent() {
    if (NextEventTime() > nextEvent_) return true;  // the part with the next event was killed
    if (const Part* next = KeepsTime() ? NextPart() : nullptr) {
        next->tween->ProcessNextEvent();
        return true;
    }
    if (loopIndex_ >= LastLoopIndex()) return false;
    Apply(Never);
    if (state_ == State::Playing) StartLoop(loopIndex_ + 1);
    return true;
}

void SequenceNode::StartLoop(double loopIndex) {
    loopIndex_ = loopIndex;
    head_ = 0;
    if (loop_ == Loop::Restart) JumpParts(0);
    if (loop_ == Loop::Incremental) {
        for (Part& part : parts_) part.tween->Restart();
    }
}

void SequenceNode::Apply(double time) {
    if (PlaysBackwards(loopIndex_)) {
        JumpParts(HeadAt(time));
    } else {
        head_ = std::max(head_, HeadAt(time));
        for (const Part* next = NextPart(); next && next->EventTime() <= head_; next = NextPart())
            next->tween->ProcessNextEvent();
        for (Part& part : parts_) {
            if (part.tween->state_ == State::Playing) part.tween->StepTo(head_ - part.at);
        }
    }
}

void SequenceNode::Jump(double time) {
    loopIndex_ = LoopIndexAt(time);
    head_ = HeadAt(time);
    JumpParts(head_);
}

// Parts that haven't started by then are reset in reverse order, because several may change the same value.
void SequenceNode::JumpParts(double head) {
    for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
        if (part->at >= head) part->tween->JumpTo(0);
    }
    for (Part& part : parts_) {
        if (part.at < head) part.tween->JumpTo(head - part.at);
    }
}

void SequenceNode::Restart() {
    TweenNode::Restart();
    loopIndex_ = head_ = 0;
    for (Part& part : parts_) part.tween->Restart();
}

void SequenceNode::EndParts() {
    for (Part& part : parts_) part.tween->End();
}

// A sequence without a target is killed when all objects of its parts are destroyed.
TweenNode::Objects SequenceNode::CheckObjects() const {
    Objects result = TweenNode::CheckObjects();
    if (result != Objects::None) return result;
    for (const Part& part : parts_) {
        const Objects ofPart = part.tween->CheckObjects();
        if (ofPart == Objects::Alive) return ofPart;
        if (ofPart == Objects::Destroyed) result = ofPart;
    }
    return result;
}

}  // namespace Engine
