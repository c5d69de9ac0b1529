#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/async/Waiter.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/tween/Ease.h"

namespace Engine {

// What a tween does when it is repeated.
enum class Loop {
    Restart,      // from start to end each time
    Yoyo,         // forwards and backwards in turn
    Incremental,  // each loop starts where the last one ended
};

// List nodes, by which tweens with the same id or target are found.
struct IdLink : ListNode {};
struct TargetLink : ListNode {};

// The node behind a Tween: something that plays for a time, by itself or as part of a sequence.
//
// Its time begins at 0 after the delay. Its events are the start, the end and, in a sequence, the events of the parts.
// An update processes all events that it has reached, in order, and then steps to the new time. So callbacks run in the
// right order even in a long frame.
class TweenNode : public WeakTarget, public IdLink, public TargetLink {
public:
    explicit TweenNode(double duration) : duration_(std::max(0.0, duration)) {}
    virtual ~TweenNode() = default;

protected:
    friend class Tween;
    friend class Tweens;
    friend class SequenceNode;

    static constexpr int Endless = -1;
    static constexpr double Never = std::numeric_limits<double>::infinity();

    enum class State { Waiting, Playing, Done, Ended };
    enum class Objects { None, Destroyed, Alive };
    enum Moment { AtStart, AtStep, AtComplete, AtKill, AtPause, AtPlay, Moments };

    // For derived classes.

    virtual void ReadStart() {}  // called before the first step
    // Applies the value at a time in seconds. The time `Never` means the end of the tween.
    virtual void Apply(double /*time*/) {}
    // The same without processing events, for a time that was played before.
    virtual void Jump(double time) { Apply(time); }
    // Starts again from the current values.
    virtual void Restart();
    virtual double NextEventTime() const { return Length(); }
    // Processes an event between start and end; false if there is none left.
    virtual bool ProcessInnerEvent() { return false; }
    virtual void EndParts() {}
    // Whether its target, and the object that it changes, still exist.
    virtual Objects CheckObjects() const;

    // Time.

    // An endless tween without a duration plays once, because it would loop forever within a frame.
    bool IsEndless() const { return loops_ == Endless && duration_ >= 0.001; }
    double LastLoopIndex() const { return IsEndless() ? Never : std::max(0, loops_ - 1); }
    double Length() const { return duration_ * (LastLoopIndex() + 1); }
    double LoopIndexAt(double time) const;        // index of the loop at a time
    bool PlaysBackwards(double loopIndex) const;  // whether this loop plays backwards
    // Progress within a loop, from 0 to 1, with yoyo and ease applied.
    float LoopProgress(double time, double loopIndex) const;
    // The same for all loops: incremental loops go beyond 1.
    float ProgressAt(double time) const;

    // Playback.

    // Plays for so many seconds. With 0 it only checks whether its objects still exist.
    void Advance(double seconds);
    void GoTo(double time);
    void Complete();
    void SetPaused(bool paused);
    void End();

    void ProcessNextEvent();
    void StepTo(double time);
    void JumpTo(double time);
    void Finish();
    void UpdateNextEvent();

    // Whether an object that it needs was destroyed. Then it is killed without callbacks.
    bool IsOrphaned() const { return CheckObjects() == Objects::Destroyed || (sequence_ && sequence_->IsOrphaned()); }
    void Call(Moment moment);
    void CallOnStep();

    State state_ = State::Waiting;
    Ease ease_ = Ease::OutQuad;
    Loop loop_ = Loop::Restart;
    bool paused_ = false;
    bool isInOnStep_ = false;
    bool realTime_ = false;
    bool hasStart_ = false;
    bool finishing_ = false;
    int loops_ = 1;
    float timeScale_ = 1;
    double duration_;       // of one loop, in seconds
    double time_ = 0;       // negative during the delay
    double nextEvent_ = 0;  // time of the next event

    const TweenNode* sequence_ = nullptr;  // the sequence that contains it, if any
    WeakHandle object_;                    // the object that it changes
    WeakHandle target_;
    const WeakTarget* targetKey_ = nullptr;  // address of the target, only to compare with
    int id_ = 0;
    std::int64_t madeInFrame_;

    std::array<std::vector<Delegate<void()>>, Moments> callbacks_;
    std::optional<Promise<>> done_;
};

}  // namespace Engine
