#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/AppState.h"
#include "engine/tween/Tween.h"
#include "engine/tween/TweenNode.h"

namespace Engine {

// The tweens that play by themselves. Only the engine itself uses it.
class Tweens : public AppState<Tweens> {
public:
    ~Tweens() { Clear(); }

    TweenNode& Add(std::unique_ptr<TweenNode> tween);
    std::unique_ptr<TweenNode> Take(TweenNode& tween);

    void SetId(TweenNode& tween, int id);
    void SetTarget(TweenNode& tween, const WeakTarget& target);
    std::vector<Tween> WithId(int id);
    std::vector<Tween> WithTarget(const WeakTarget& target);

    void Update();
    void Clear();

private:
    IdLink& RingOf(int id);
    TargetLink& RingOf(const WeakTarget* target);
    template <class Link, class Matches>
    static std::vector<Tween> InRing(Link& ring, Matches matches);
    void RemoveEnded();

    std::vector<std::unique_ptr<TweenNode>> all_;  // in the order in which they were made; none for one that was taken
    std::vector<std::unique_ptr<TweenNode>> ended_;
    // Tweens with the same id or target stand in the same ring, perhaps with a few others.
    std::array<IdLink, 64> byId_;
    std::array<TargetLink, 1024> byTarget_;
};

}  // namespace Engine
