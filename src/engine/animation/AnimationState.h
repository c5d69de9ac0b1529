#pragma once

#include <deque>
#include <string>

#include "engine/Time.h"
#include "engine/animation/ScmlProject.h"
#include "engine/base/Event.h"

namespace Engine {

// The animation that a figure plays, and those queued after it.
class AnimationState {
public:
    struct Entry {
        const ScmlAnimation* animation;
        bool loops;
    };

    // Raised with the animation's name whenever it reaches its end, also in a loop. A long frame may raise it several
    // times.
    Event<const std::string&> Completed;

    // Raised for each event and sound of an animation when its time is reached.
    Event<const ScmlCue&> CueReached;

    // Plays an animation from the next frame on, and clears the queue.
    void Set(const ScmlAnimation& animation, bool loops);
    // Queues an animation. It starts when the one before it reaches its end; a loop isn't repeated then.
    void Add(const ScmlAnimation& animation, bool loops);
    void Clear() { entries_.clear(); }

    // Null if nothing plays.
    const Entry* Current() const { return entries_.empty() ? nullptr : &entries_.front(); }
    const Entry* Next() const { return entries_.size() < 2 ? nullptr : &entries_[1]; }

    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = Engine::Time::ClampSpeed(scale); }

    // Whether the seconds that Advance gets are real time instead of game time.
    bool FollowsRealTime() const { return realTime_; }
    void SetRealTime(bool isReal) { realTime_ = isReal; }

    // Time in the current animation, in milliseconds.
    float Time() const { return time_; }
    void Restart() { StartFrom(0); }

    void Advance(float seconds);

private:
    void StartFrom(float time);

    std::deque<Entry> entries_;
    float timeScale_ = 1;
    bool realTime_ = false;
    float time_ = 0;
    std::size_t nextCue_ = 0;
    bool hasEnded_ = false;         // whether Completed was raised since the animation or loop started
    int plays_ = 0;                 // number of calls of Set
    std::int64_t startFrame_ = -1;  // frame of the last call of Set
};

}  // namespace Engine
