#pragma once

#include <memory>
#include <vector>

#include "engine/tween/Tween.h"

namespace Engine {

// The tweens that play by themselves. Only the engine itself uses it.
class Tweens {
public:
    static TweenNode& Add(std::unique_ptr<TweenNode> tween);
    static std::unique_ptr<TweenNode> Take(TweenNode& tween);

    static void SetId(TweenNode& tween, int id);
    static void SetTarget(TweenNode& tween, const WeakTarget& target);
    static std::vector<Tween> WithId(int id);
    static std::vector<Tween> WithTarget(const WeakTarget& target);

private:
    friend class App;
    static void Update();
    static void Stop();

    struct State;
    static State& The();
    template <class Link, class Matches>
    static std::vector<Tween> InRing(Link& ring, Matches matches);
    static void RemoveEnded();
};

}  // namespace Engine
