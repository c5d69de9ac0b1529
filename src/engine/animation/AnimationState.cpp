#include "engine/animation/AnimationState.h"

#include "engine/Time.h"

namespace Engine {

void AnimationState::Set(const ScmlAnimation& animation, bool loops) {
    entries_.clear();
    entries_.push_back({&animation, loops});
    time_ = 0;
    hasEnded_ = false;
    ++plays_;
    startFrame_ = Engine::Time::Frame();
}

void AnimationState::Add(const ScmlAnimation& animation, bool loops) {
    entries_.empty() ? Set(animation, loops) : entries_.push_back({&animation, loops});
}

void AnimationState::Advance(float seconds) {
    if (entries_.empty() || startFrame_ == Engine::Time::Frame()) return;
    time_ += seconds * 1000 * timeScale_;
    while (true) {
        const Entry current = entries_.front();
        const float length = current.animation->length;
        if (time_ < length) return;
        if (!hasEnded_) {
            const int plays = plays_;
            const std::string name = current.animation->name;
            Completed(name);
            if (plays_ != plays || entries_.empty()) return;
        }
        if (entries_.size() > 1) {
            entries_.pop_front();
            time_ -= length;
            hasEnded_ = false;
        } else if (current.loops) {
            time_ -= length;
        } else {
            time_ = length;
            hasEnded_ = true;
            return;
        }
    }
}

}  // namespace Engine
