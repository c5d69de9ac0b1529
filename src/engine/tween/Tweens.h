#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/AppState.h"
#include "engine/tween/Tween.h"
#include "engine/tween/TweenNode.h"

namespace Engine {

// All tweens that aren't part of a sequence. For the engine's own use only.
class Tweens : public AppState<Tweens> {
public:
    ~Tweens() { Clear(); }

    TweenNode& Add(std::unique_ptr<TweenNode> tween);
    std::unique_ptr<TweenNode> Take(TweenNode& tween);  // gives ownership to the caller

    void SetId(TweenNode& tween, int id);
    void SetTarget(TweenNode& tween, const WeakTarget& target);
    std::vector<Tween> WithId(int id);
    std::vector<Tween> WithTarget(const WeakTarget& target);

    void Update();
    void Clear();

private:
    IdLink& BucketOf(int id);
    TargetLink& BucketOf(const WeakTarget* target);
    template <class Link, class Matches>
    static std::vector<Tween> InBucket(Link& bucket, Matches matches);
    void RemoveEnded();

    std::vector<std::unique_ptr<TweenNode>> all_;  // in the order of creation; null where one was taken
    std::vector<std::unique_ptr<TweenNode>> ended_;
    // Hash tables: tweens with the same id or target are in the same bucket, possibly together with others.
    std::array<IdLink, 64> byId_;
    std::array<TargetLink, 1024> byTarget_;
};

}  // namespace Engine
