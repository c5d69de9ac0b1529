/*
 * Implements the handles through which game code controls tweens. A Tween holds only a reference
 * to a node that is handed over to Tweens; each call looks the node up again and does nothing once
 * it has ended. Calls that would disturb the timing of a sequence go through Standalone, which
 * ignores parts, or RequireStandalone, which throws for them. A Sequence is a Tween whose node
 * takes over the nodes of the tweens added to it.
 */
#include "engine/tween/Tween.h"

#include <cmath>
#include <stdexcept>

#include "engine/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/SequenceNode.h"
#include "engine/tween/Tweens.h"

namespace Engine {

Tween Tween::Start(std::unique_ptr<TweenNode> node) { return Tween(Tweens::Instance().Add(std::move(node))); }

// A tween of duration 0 completes as soon as its delay is over, so the callback hangs on
// OnComplete.
Tween Tween::Call(float delay, Callback callback) {
    return Start(std::make_unique<TweenNode>(0)).SetDelay(delay).OnComplete(std::move(callback));
}

// An orphaned node counts as ended here, although it stays in place until its next update ends it.
TweenNode* Tween::Node() const {
    TweenNode* node = node_.Get();
    return node && !node->IsOrphaned() ? node : nullptr;
}

TweenNode* Tween::Standalone() const {
    TweenNode* node = Node();
    return node && !node->sequence_ ? node : nullptr;
}

TweenNode* Tween::RequireStandalone() const {
    TweenNode* node = Node();
    if (node && node->sequence_) throw std::logic_error("set delay and loops before the tween joins a sequence");
    return node;
}

Tween& Tween::SetDelay(float seconds) {
    // The delay is stored as negative time, because a waiting node starts when its time reaches 0:
    // a delay of 2 sets -2. SequenceNode::Insert reads it from there, too.
    if (auto* node = RequireStandalone(); node && node->state_ == TweenNode::State::Waiting)
        node->time_ = -std::max(0.0f, seconds);
    return *this;
}

Tween& Tween::SetEase(Ease ease) {
    if (auto* node = Node()) node->ease_ = ease;
    return *this;
}

Tween& Tween::SetLoops(int count, Loop loop) {
    if (auto* node = RequireStandalone()) {
        // Any negative count means endless, and 0 plays once.
        node->loops_ = count < 0 ? Endless : std::max(1, count);
        node->loop_ = loop;
        // The time of the next event is stored in the node, so it has to be worked out again when
        // the loops of a playing tween change.
        node->UpdateNextEvent();
    }
    return *this;
}

Tween& Tween::SetId(int id) {
    if (auto* node = Standalone()) Tweens::Instance().SetId(*node, id);
    return *this;
}

Tween& Tween::SetTarget(const WeakTarget& target) {
    if (auto* node = Standalone()) Tweens::Instance().SetTarget(*node, target);
    return *this;
}

Tween& Tween::SetTarget(const SceneObject& target) {
    if (target.FollowsRealTime()) SetRealTime();
    // Without the cast this overload would call itself forever.
    return SetTarget(static_cast<const WeakTarget&>(target));
}

Tween& Tween::SetTarget(const Component& target) {
    if (target.Object().FollowsRealTime()) SetRealTime();
    return SetTarget(static_cast<const WeakTarget&>(target));
}

Tween& Tween::SetTimeScale(float scale) {
    if (auto* node = Standalone()) node->timeScale_ = Time::ClampSpeed(scale);
    return *this;
}

Tween& Tween::SetRealTime() {
    if (auto* node = Standalone()) node->realTime_ = true;
    return *this;
}

// Works for parts of a sequence, too. A callback added while those of the same moment are running
// isn't called in that round.
Tween& Tween::On(TweenNode::Moment moment, Callback callback) {
    if (auto* node = Node()) node->callbacks_[moment].push_back(std::move(callback));
    return *this;
}

void Tween::Pause() const {
    if (auto* node = Standalone()) node->SetPaused(true);
}

void Tween::Play() const {
    if (auto* node = Standalone()) node->SetPaused(false);
}

void Tween::Kill() const {
    if (auto* node = Node()) node->End();
}

// A tween that is still waiting skips the rest of its delay, but OnStart is called before the last
// step.
void Tween::Complete() const {
    if (auto* node = Node()) node->Complete();
}

void Tween::GoTo(float seconds) const {
    // Checked before the node is looked up, so it throws for an ended tween as well.
    if (!std::isfinite(seconds)) throw std::invalid_argument("a tween can only go to a finite time");
    if (auto* node = Standalone()) node->GoTo(seconds);
}

Promise<> Tween::WhenDone() const {
    // Uses the reference directly instead of Node(), because an orphaned node that hasn't ended
    // yet will still resolve its promise in End. The promise is made on first use and shared by
    // later calls.
    TweenNode* node = node_.Get();
    if (!node) return Promise<>::Resolved();
    if (!node->done_) node->done_.emplace();
    return *node->done_;
}

// Also true during the delay.
bool Tween::IsPlaying() const {
    TweenNode* node = Node();
    return node && !node->paused_;
}

float Tween::Duration() const {
    TweenNode* node = Node();
    return node ? static_cast<float>(node->duration_) : 0;
}

// Each handle looks up its node again, so a tween that was killed by a callback of an earlier one
// is passed over.
void Tween::PauseAll(int id) {
    for (const Tween& tween : Tweens::Instance().WithId(id)) tween.Pause();
}
void Tween::PlayAll(int id) {
    for (const Tween& tween : Tweens::Instance().WithId(id)) tween.Play();
}
void Tween::KillAll(int id) {
    for (const Tween& tween : Tweens::Instance().WithId(id)) tween.Kill();
}
void Tween::CompleteAll(int id) {
    for (const Tween& tween : Tweens::Instance().WithId(id)) tween.Complete();
}

void Tween::PauseAll(const WeakTarget& target) {
    for (const Tween& tween : Tweens::Instance().WithTarget(target)) tween.Pause();
}
void Tween::PlayAll(const WeakTarget& target) {
    for (const Tween& tween : Tweens::Instance().WithTarget(target)) tween.Play();
}
void Tween::KillAll(const WeakTarget& target) {
    for (const Tween& tween : Tweens::Instance().WithTarget(target)) tween.Kill();
}
void Tween::CompleteAll(const WeakTarget& target) {
    for (const Tween& tween : Tweens::Instance().WithTarget(target)) tween.Complete();
}

Sequence::Sequence() : Tween(Start(std::make_unique<SequenceNode>())) {}

// The cast holds because the constructor above makes a SequenceNode.
SequenceNode* Sequence::Node() const { return static_cast<SequenceNode*>(Tween::Node()); }

// After a part of 2 seconds, a tween with a delay of 0.5 is added at 2 and starts at 2.5.
Sequence& Sequence::Append(const Tween& tween) {
    auto* node = Node();
    return Add(node ? node->Duration() : 0, tween);
}

// LastAt doesn't include the delay of the last part: if that was added at 2 with a delay of 1,
// this tween still starts at 2. After AppendPause it starts together with the pause.
Sequence& Sequence::Join(const Tween& tween) {
    auto* node = Node();
    return Add(node ? node->LastAt() : 0, tween);
}

Sequence& Sequence::AppendPause(float seconds) {
    if (auto* node = Node()) node->AppendPause(seconds);
    return *this;
}

// A tween that is added to a killed sequence is killed, too.
Sequence& Sequence::Add(double at, const Tween& tween) {
    // A tween that has already ended is left out. Insert throws if the sequence or the tween has
    // started, or if either is already part of a sequence.
    if (auto* node = Node()) {
        if (TweenNode* part = tween.Node()) node->Insert(at, *part);
    } else {
        tween.Kill();
    }
    return *this;
}

}  // namespace Engine
