#pragma once

#include <memory>
#include <vector>

#include "engine/tween/TweenNode.h"

namespace Engine {

// The node behind a Sequence: its parts are nodes that play by the sequence's time.
class SequenceNode final : public TweenNode {
public:
    SequenceNode() : TweenNode(0) { ease_ = Ease::Linear; }

    double Duration() const { return duration_; }
    double LastAt() const { return lastAt_; }  // time at which the last part was inserted
    void Insert(double at, TweenNode& tween);
    void AppendPause(double seconds);

private:
    struct Part {
        double at;  // time in the sequence at which the part starts
        std::unique_ptr<TweenNode> tween;
        double EventTime() const { return at + tween->nextEvent_; }
    };

    void Apply(double time) override;
    void Jump(double time) override;
    void Restart() override;
    double NextEventTime() const override;
    bool ProcessInnerEvent() override;
    void EndParts() override;
    Objects CheckObjects() const override;

    void RequireNotStarted() const;
    // Whether the events of the parts happen at the sequence's own speed. With an ease or backwards, the parts only
    // follow its progress.
    bool KeepsTime() const { return ease_ == Ease::Linear && !PlaysBackwards(loopIndex_); }
    // Time of the parts at a time of the sequence.
    double HeadAt(double time) const { return LoopProgress(time, loopIndex_) * duration_; }
    const Part* NextPart() const;
    void StartLoop(double loopIndex);
    void JumpParts(double head);

    std::vector<Part> parts_;  // sorted by start time
    double lastAt_ = 0;
    double loopIndex_ = 0;
    double head_ = 0;  // time that the parts have reached in this loop; never decreases, even if the ease does
};

}  // namespace Engine
