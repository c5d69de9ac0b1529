#pragma once

#include <functional>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "engine/tween/Ease.h"
#include "engine/tween/TweenNode.h"

namespace Engine {

enum class Loop {
    Restart,      // from the beginning again
    Yoyo,         // there and back
    Incremental,  // onwards from where the last pass ended
};

// A value on its way. Copies of a Tween stand for the same one; it is gone once it has completed or was killed, and
// then every call on it does nothing. It first advances in the update after the one that made it, and reads its start
// value when it starts, after its delay. It plays in scaled time.
class Tween {
public:
    static constexpr int Endless = -1;

    Tween() = default;

    // From what `get` returns to `end`; `set` takes each step. T is a number, a vector, a colour or a rotation.
    template <class T, class Get, class Set>
    static Tween To(Get get, Set set, T end, float duration) {
        return Start(std::make_unique<ValueTween<T, Get, Set>>(std::move(get), std::move(set), end, duration));
    }
    static Tween Call(float delay, std::function<void()> callback);

    Tween& SetDelay(float seconds);
    Tween& SetEase(Ease ease);  // quadratic out unless set
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    Tween& SetId(int id);
    // It ends with its target, without completing.
    Tween& SetTarget(const Watched& target);
    Tween& SetTimeScale(float scale);  // may change while it plays
    Tween& SetRealTime(bool realTime = true);

    Tween& OnStart(std::function<void()> callback);
    Tween& OnStep(std::function<void()> callback);      // after each new value
    Tween& OnComplete(std::function<void()> callback);  // never for one that was killed
    Tween& OnKill(std::function<void()> callback);      // whenever it ends, after OnComplete
    Tween& OnPause(std::function<void()> callback);
    Tween& OnPlay(std::function<void()> callback);

    void Pause();
    void Play();
    void Kill();
    void Complete();           // jumps to the end and completes
    void GoTo(float seconds);  // a time within all its loops; keeps playing or pausing

    bool IsAlive() const;
    bool IsPlaying() const;
    float Duration() const;  // of one loop
    float Elapsed() const;   // within all its loops

    // All that have the id or the target.
    static void PauseAll(int id);
    static void PlayAll(int id);
    static void KillAll(int id, bool complete = false);
    static void PauseAll(const Watched& target);
    static void PlayAll(const Watched& target);
    static void KillAll(const Watched& target, bool complete = false);

protected:
    explicit Tween(TweenNode& node) : node_(&node) {}
    static Tween Start(std::unique_ptr<TweenNode> node);

    Ref<TweenNode> node_;
};

// Tweens and callbacks on one line of time. What is added plays as a part of the sequence from then on.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(Tween tween);  // after all that is there
    Sequence& Join(Tween tween);    // together with the one added last
    Sequence& Insert(float at, Tween tween);
    Sequence& AppendPause(float seconds);
    Sequence& AppendCallback(std::function<void()> callback);
    Sequence& InsertCallback(float at, std::function<void()> callback);
};

}  // namespace Engine
