#pragma once

#include <utility>

#include "engine/base/Lerp.h"
#include "engine/tween/TweenNode.h"

namespace Engine {

// Interpolates a value from where it is to its end.
template <class T, class Get, class Set>
class ValueTween final : public TweenNode {
public:
    ValueTween(Get get, Set set, T end, double duration)
        : TweenNode(duration), get_(std::move(get)), set_(std::move(set)), end_(std::move(end)) {}

private:
    void ReadStart() override { start_ = get_(); }
    void Apply(double time) override {
        const float progress = ProgressAt(time);
        set_(progress == 1 ? end_ : Lerp(start_, end_, progress));
    }

    Get get_;
    Set set_;
    T start_{};
    T end_;
};

// Changes a value by adding to it in each step, so that several tweens can change it together.
template <class T, class Add>
class ChangeTween final : public TweenNode {
public:
    ChangeTween(Add add, T change, double duration)
        : TweenNode(duration), add_(std::move(add)), change_(std::move(change)) {}

private:
    void ReadStart() override { added_ = {}; }
    void Apply(double time) override {
        const T added = change_ * ProgressAt(time);
        add_(added - std::exchange(added_, added));
    }

    Add add_;
    T change_;
    T added_{};
};

}  // namespace Engine
