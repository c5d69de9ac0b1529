/*
 * Owns the tweens that play by themselves, advances them in Update and then frees those that have
 * ended. Lookups by id or target go through hash tables of linked lists, whose links are base
 * classes of the tweens, so a lookup walks one bucket and not the whole list.
 */
#include "engine/tween/Tweens.h"

#include <algorithm>
#include <utility>

#include "engine/TimeState.h"
#include "engine/base/Errors.h"

namespace Engine {

// The cast to unsigned keeps the index in range for negative ids: -1 becomes 4294967295 and lands
// in bucket 63.
IdLink& Tweens::BucketOf(int id) { return byId_[static_cast<unsigned>(id) % byId_.size()]; }

TargetLink& Tweens::BucketOf(const WeakTarget* target) {
    return byTarget_[reinterpret_cast<std::uintptr_t>(target) / alignof(std::max_align_t) % byTarget_.size()];
}

TweenNode& Tweens::Add(std::unique_ptr<TweenNode> tween) {
    tween->madeInFrame_ = Time::Frame();
    return *all_.emplace_back(std::move(tween));
}

// Searches from the end, because the tween was usually created just before.
std::unique_ptr<TweenNode> Tweens::Take(TweenNode& tween) {
    // Moving the pointer out leaves a null in all_, which Update skips and RemoveEnded drops. The
    // tween has to be in the list.
    return std::move(*std::find_if(all_.rbegin(), all_.rend(), [&](auto& other) { return other.get() == &tween; }));
}

void Tweens::SetId(TweenNode& tween, int id) {
    tween.id_ = id;
    tween.IdLink::InsertBefore(BucketOf(id));
}

void Tweens::SetTarget(TweenNode& tween, const WeakTarget& target) {
    tween.target_ = WeakHandle(target);
    tween.targetKey_ = &target;
    tween.TargetLink::InsertBefore(BucketOf(&target));
}

template <class Link, class Matches>
std::vector<Tween> Tweens::InBucket(Link& bucket, Matches matches) {
    std::vector<Tween> found;
    for (ListNode* link = bucket.Next(); link != &bucket; link = link->Next()) {
        // The cast goes through Link because a TweenNode has two ListNode bases, one for each
        // table.
        auto& tween = static_cast<TweenNode&>(static_cast<Link&>(*link));
        if (matches(tween)) found.push_back(Tween(tween));
    }
    return found;
}

std::vector<Tween> Tweens::WithId(int id) {
    return InBucket(BucketOf(id), [&](const TweenNode& tween) { return tween.id_ == id; });
}

std::vector<Tween> Tweens::WithTarget(const WeakTarget& target) {
    return InBucket(BucketOf(&target), [&](const TweenNode& tween) { return tween.targetKey_ == &target; });
}

void Tweens::Update() {
    const Time::State& time = Time::State::Instance();
    const std::size_t count = all_.size();
    // Goes by index up to the old count: a callback may add a tween, which can move the array, and
    // the new one waits for the next update.
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode* tween = all_[i].get();
        if (!tween) continue;
        try {
            tween->Advance(time.DeltaSince(tween->madeInFrame_, tween->realTime_));
        } catch (...) {  // from a getter or setter, which would throw in every frame
            ReportError(std::current_exception());
            tween->End();
        }
    }
    RemoveEnded();
}

// Frees the ended tweens last, because destructors of what they hold may start new ones.
void Tweens::RemoveEnded() {
    auto kept = all_.begin();
    for (auto& tween : all_) {
        if (tween && tween->state_ != TweenNode::State::Ended) {
            *kept++ = std::move(tween);
        } else if (tween) {
            ended_.push_back(std::move(tween));
        }
    }
    all_.erase(kept, all_.end());
    ended_.clear();
}

// Destructors may add tweens, so the list is emptied before they run, and again until nothing was
// added.
void Tweens::Clear() {
    while (!all_.empty()) auto last = std::exchange(all_, {});
}

}  // namespace Engine
