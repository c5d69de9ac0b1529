#pragma once

#include <memory>
#include <vector>

#include "engine/tween/TweenNode.h"

namespace Engine {

// What a Sequence stands for: parts that play by its time.
class SequenceNode final : public TweenNode {
public:
    SequenceNode() : TweenNode(0) { ease_ = Ease::Linear; }

    double Duration() const { return duration_; }
    double LastAt() const { return lastAt_; }  // where the last part was added
    void Insert(double at, TweenNode& tween);
    void AppendPause(double seconds);

private:
    struct Part {
        double at;  // where its own time begins
        std::unique_ptr<TweenNode> tween;
        double EventTime() const { return at + tween->nextEvent_; }
    };

    void Show(double time) override;
    void Jump(double time) override;
    void Restart() override;
    double NextEventTime() const override;
    bool PassInnerEvent() override;
    void EndParts() override;
    Objects ObjectsLeft() const override;

    void RequireOpen() const;
    // Its parts show their marks to the outside only while they keep in step with it.
    bool KeepsTime() const { return ease_ == Ease::Linear && !GoesBack(pass_); }
    double HeadAt(double time) const { return PassProgress(time, pass_) * duration_; }
    const Part* NextPart() const;
    void StartPass(double pass);
    void JumpParts(double head);

    std::vector<Part> parts_;  // in the order of their starts
    double lastAt_ = 0;
    double pass_ = 0;
    double head_ = 0;  // how far the parts have come in this pass; an ease never takes them back
};

}  // namespace Engine
