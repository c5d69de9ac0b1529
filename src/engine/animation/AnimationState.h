#pragma once

#include <deque>
#include <string>

#include "engine/Time.h"
#include "engine/animation/ScmlProject.h"
#include "engine/base/Event.h"

namespace Engine {

// What a figure plays now and next.
class AnimationState {
public:
    struct Entry {
        const ScmlAnimation* animation;
        bool loops;
    };

    // The animation's name, at the end of each pass. A long frame may see several.
    Event<const std::string&> Completed;

    // What an animation says and sounds on its way, as its time gets there.
    Event<const ScmlCue&> Reached;

    // Replaces all that was to be played. Its time begins with the next frame.
    void Set(const ScmlAnimation& animation, bool loops);
    // Begins at the end of the pass of what comes before it.
    void Add(const ScmlAnimation& animation, bool loops);
    void Clear() { entries_.clear(); }

    // None if nothing has been played yet.
    const Entry* Current() const { return entries_.empty() ? nullptr : &entries_.front(); }
    const Entry* Next() const { return entries_.size() < 2 ? nullptr : &entries_[1]; }

    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = Engine::Time::LimitSpeed(scale); }

    // Of the current pass, in milliseconds.
    float Time() const { return time_; }
    void Restart() { BeginPass(0); }

    void Advance(float seconds);

private:
    void BeginPass(float time);

    std::deque<Entry> entries_;
    float timeScale_ = 1;
    float time_ = 0;
    std::size_t nextCue_ = 0;
    bool hasEnded_ = false;  // Completed has been raised for this pass
    int plays_ = 0;          // counts the calls of Set
    std::int64_t startFrame_ = -1;
};

}  // namespace Engine
