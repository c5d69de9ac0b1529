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

enum class Loop {
    Restart,      // from the beginning again
    Yoyo,         // there and back
    Incremental,  // onwards from where the last pass ended
};

// Its places among the tweens with the same id and with the same target.
struct IdLink : RingLink {};
struct TargetLink : RingLink {};

// What a Tween stands for: a stretch of time that shows something. It plays by itself or as a part of a sequence.
//
// Its own time begins at 0, when its delay is over. On this line stand marks: its start, its end and, in a sequence,
// the marks of the parts. In each update it passes the marks that fell due, one by one, and then steps to the new time.
// So the callbacks of a long frame run in order, though the parts of several sequences take turns.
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
    enum class Objects { None, Gone, Alive };
    enum Moment { AtStart, AtStep, AtComplete, AtKill, AtPause, AtPlay, Moments };

    // --- What a kind of tween does

    virtual void ReadStart() {}
    // Shows what it is at a time, which may be Never for the very end.
    virtual void Show(double /*time*/) {}
    // Does so without passing marks, for a time that it has been through before.
    virtual void Jump(double time) { Show(time); }
    // Begins anew from where things are then.
    virtual void Restart();
    virtual double NextEventTime() const { return Length(); }
    // Passes a mark between start and end; false if there is none left.
    virtual bool PassInnerEvent() { return false; }
    virtual void EndParts() {}
    // What is left of its target and of the object that it changes.
    virtual Objects ObjectsLeft() const;

    // --- Its time

    // An endless one of no length plays once, because its first frame would have no end.
    bool IsEndless() const { return loops_ == Endless && duration_ >= 0.001; }
    double LastPass() const { return IsEndless() ? Never : std::max(0, loops_ - 1); }
    double Length() const { return duration_ * (LastPass() + 1); }
    double PassAt(double time) const;
    bool GoesBack(double pass) const;
    // How far a pass has come, from 0 to 1, with yoyo and ease.
    float PassProgress(double time, double pass) const;
    // The same for a value, which incremental loops take beyond 1.
    float ProgressAt(double time) const;

    // --- Its life

    // While no time passes, it only ends if its objects are gone.
    void Advance(double seconds);
    void GoTo(double time);
    void Complete();
    void SetPaused(bool paused);
    void End();

    void PassNextEvent();
    void StepTo(double time);
    void JumpTo(double time);
    void Finish();
    void UpdateNextEvent();

    // Then it may touch nothing any more, and none of its callbacks runs.
    bool IsOrphaned() const { return ObjectsLeft() == Objects::Gone || (sequence_ && sequence_->IsOrphaned()); }
    void Call(Moment moment);

    State state_ = State::Waiting;
    Ease ease_ = Ease::OutQuad;
    Loop loop_ = Loop::Restart;
    bool paused_ = false;
    bool realTime_ = false;
    bool hasStart_ = false;
    bool finishing_ = false;
    int loops_ = 1;
    float timeScale_ = 1;
    double duration_;       // of one pass
    double time_ = 0;       // below 0 it still waits
    double nextEvent_ = 0;  // the next one

    const TweenNode* sequence_ = nullptr;  // that it is a part of
    WeakHandle object_;
    WeakHandle target_;
    const WeakTarget* targetKey_ = nullptr;
    int id_ = 0;
    std::int64_t madeInFrame_;

    std::array<std::vector<Delegate<void()>>, Moments> callbacks_;
    std::optional<Promise<>> done_;
};

}  // namespace Engine
