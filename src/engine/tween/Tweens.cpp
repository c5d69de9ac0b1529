#include "engine/tween/Tweens.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Errors.h"

namespace Engine {

// Tweens with the same id or target stand in the same ring, perhaps with a few others.
struct Tweens::State {
    std::vector<std::unique_ptr<TweenNode>> all;  // in the order in which they were made; none for one that was taken
    std::vector<std::unique_ptr<TweenNode>> ended;
    std::array<IdLink, 64> byId;
    std::array<TargetLink, 1024> byTarget;

    IdLink& RingOf(int id) { return byId[static_cast<unsigned>(id) % byId.size()]; }
    TargetLink& RingOf(const WeakTarget* target) {
        return byTarget[reinterpret_cast<std::uintptr_t>(target) / alignof(std::max_align_t) % byTarget.size()];
    }
};

Tweens::State& Tweens::The() {
    static State state;
    return state;
}

TweenNode& Tweens::Add(std::unique_ptr<TweenNode> tween) {
    tween->madeInFrame_ = Time::Frame();
    return *The().all.emplace_back(std::move(tween));
}

// It was usually made just before.
std::unique_ptr<TweenNode> Tweens::Take(TweenNode& tween) {
    auto& all = The().all;
    return std::move(*std::find_if(all.rbegin(), all.rend(), [&](auto& other) { return other.get() == &tween; }));
}

void Tweens::SetId(TweenNode& tween, int id) {
    tween.id_ = id;
    tween.IdLink::InsertBefore(The().RingOf(id));
}

void Tweens::SetTarget(TweenNode& tween, const WeakTarget& target) {
    tween.target_ = WeakHandle(target);
    tween.targetKey_ = &target;
    tween.TargetLink::InsertBefore(The().RingOf(&target));
}

template <class Link, class Matches>
std::vector<Tween> Tweens::InRing(Link& ring, Matches matches) {
    std::vector<Tween> found;
    for (RingLink* link = ring.Next(); link != &ring; link = link->Next()) {
        auto& tween = static_cast<TweenNode&>(static_cast<Link&>(*link));
        if (matches(tween)) found.push_back(Tween(tween));
    }
    return found;
}

std::vector<Tween> Tweens::WithId(int id) {
    return InRing(The().RingOf(id), [&](const TweenNode& tween) { return tween.id_ == id; });
}

std::vector<Tween> Tweens::WithTarget(const WeakTarget& target) {
    return InRing(The().RingOf(&target), [&](const TweenNode& tween) { return tween.targetKey_ == &target; });
}

void Tweens::Update() {
    auto& all = The().all;
    const std::size_t count = all.size();
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode* tween = all[i].get();
        if (!tween) continue;
        try {
            tween->Advance(Time::DeltaSince(tween->madeInFrame_, tween->realTime_));
        } catch (...) {  // by a getter or setter; it would throw in every frame
            ReportError(std::current_exception());
            tween->End();
        }
    }
    RemoveEnded();
}

// What a tween holds may start others when it is destroyed, so that waits until the list is in order.
void Tweens::RemoveEnded() {
    State& state = The();
    auto kept = state.all.begin();
    for (auto& tween : state.all) {
        if (tween && tween->state_ != TweenNode::State::Ended) {
            *kept++ = std::move(tween);
        } else if (tween) {
            state.ended.push_back(std::move(tween));
        }
    }
    state.all.erase(kept, state.all.end());
    state.ended.clear();
}

void Tweens::Stop() {
    while (!The().all.empty()) auto last = std::exchange(The().all, {});
}

}  // namespace Engine
