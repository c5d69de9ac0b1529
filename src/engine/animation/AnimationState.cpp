/*
 * Moves through a queue of animations and raises their cues and ends in order. Set starts afresh,
 * Add appends, and Advance spends the frame's time, which may cross several cues, loops or queued
 * animations.
 */
#include "engine/animation/AnimationState.h"

namespace Engine {

void AnimationState::Set(const ScmlAnimation& animation, bool loops) {
    entries_.clear();
    entries_.push_back({&animation, loops});
    StartFrom(0);
    ++plays_;
    startFrame_ = Engine::Time::Frame();
}

void AnimationState::Add(const ScmlAnimation& animation, bool loops) {
    entries_.empty() ? Set(animation, loops) : entries_.push_back({&animation, loops});
}

void AnimationState::StartFrom(float time) {
    time_ = time;
    nextCue_ = 0;
    hasEnded_ = false;
}

// Processes all cues and ends that were reached, one by one. Event handlers may play another animation.
void AnimationState::Advance(float seconds) {
    if (entries_.empty() || Engine::Time::DeltaSince(startFrame_, realTime_) == 0) return;
    time_ += seconds * 1000 * timeScale_;
    // Set changes plays_, so when a handler calls it, the loop stops and the new animation doesn't
    // get the rest of this frame.
    const int plays = plays_;
    while (plays_ == plays && !entries_.empty()) {
        const Entry current = entries_.front();
        const ScmlAnimation& animation = *current.animation;
        if (nextCue_ < animation.cues.size() && animation.cues[nextCue_].time <= time_) {
            CueReached(animation.cues[nextCue_++]);
        } else if (time_ < animation.length) {
            return;
        } else if (!hasEnded_) {
            // Set before the event, so that a handler's Restart can clear it. An animation that a
            // handler adds starts in the next round.
            hasEnded_ = true;
            const std::string name = animation.name;  // a copy, because a handler may free the animation
            Completed(name);
        } else if (entries_.size() > 1 || current.loops) {
            if (entries_.size() > 1) entries_.pop_front();
            // Keeps the time beyond the end: a loop of 500 ms at 1200 goes on at 700, ends again
            // and goes on at 200.
            StartFrom(time_ - animation.length);
        } else {
            time_ = animation.length;
            return;
        }
    }
}

}  // namespace Engine
