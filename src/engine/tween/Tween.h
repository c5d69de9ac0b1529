#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/tween/TweenNode.h"
#include "engine/tween/ValueTween.h"

namespace Engine {

class SequenceNode;

// A value on its way. Copies of a Tween stand for the same one; it is gone once it has completed or was killed, and
// then every call on it does nothing.
//
// It first advances in the frame after the one that made it. When its delay is over it calls OnStart and reads the
// value from which it starts. It ends with its target, and then none of its callbacks runs any more.
class Tween {
public:
    using Callback = Delegate<void()>;
    static constexpr int Endless = TweenNode::Endless;

    Tween() = default;

    // From what `get` returns to `end`; `set` takes each step. For numbers, vectors, colours and rotations. If they use
    // an object, SetTarget has to name it.
    template <class Get, class Set>
    static Tween To(Get get, Set set, std::decay_t<std::invoke_result_t<Get&>> end, float duration) {
        return Start(std::make_unique<ValueTween<decltype(end), Get, Set>>(std::move(get), std::move(set),
                                                                           std::move(end), duration));
    }
    // The same for an object, which becomes the target: Tween::To(door, &Door::Angle, &Door::SetAngle, 90, 0.5f).
    template <class Object, class Get, class Set>
    static Tween To(Object& object, Get get, Set set, std::decay_t<std::invoke_result_t<Get&, Object&>> end,
                    float duration) {
        return To([&object, get] { return std::invoke(get, object); },
                  [&object, set](const auto& value) mutable { std::invoke(set, object, value); }, std::move(end),
                  duration)
            .Of(object);
    }
    // Only one axis of a vector.
    template <int Axis, class Object, class Get, class Set>
    static Tween AxisTo(Object& object, Get get, Set set, float end, float duration) {
        return To([&object, get] { return std::invoke(get, object)[Axis]; },
                  [&object, get, set](float value) {
                      auto vector = std::invoke(get, object);
                      vector[Axis] = value;
                      std::invoke(set, object, vector);
                  },
                  end, duration)
            .Of(object);
    }
    // Hands `add` the change since the last step, so that several can change one value together.
    template <class Object, class Add, class T>
    static Tween By(Object& object, Add add, T change, float duration) {
        auto addTo = [&object, add](const T& step) { std::invoke(add, object, step); };
        return Start(std::make_unique<ChangeTween<T, decltype(addTo)>>(addTo, change, duration)).Of(object);
    }
    // Calls back once, even if what a lambda captured is gone.
    static Tween Call(float delay, Callback callback);
    // The same for a method of the owner or a lambda that uses it: Tween::Call(1, this, &Door::Close). The owner
    // becomes the target.
    template <class Owner, class Function>
    static Tween Call(float delay, Owner* owner, Function function) {
        return Call(delay, Callback(owner, std::move(function))).SetTarget(*owner);
    }

    // Delay and loops throw once a sequence has the tween, because its place there depends on them.
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    Tween& SetEase(Ease ease);  // quadratic out unless set; linear for a sequence
    Tween& SetId(int id);
    Tween& SetTarget(const WeakTarget& target);
    Tween& SetTimeScale(float scale);  // may change while it plays
    Tween& SetRealTime();              // whatever the time scale of the game

    // Each may be given several times. A lambda that uses another object than the target needs that beside it:
    // MoveTo(coin, purse, 1).OnComplete({this, [this] { ShowCoins(); }})
    Tween& OnStart(Callback callback) { return On(TweenNode::AtStart, std::move(callback)); }
    Tween& OnStep(Callback callback) { return On(TweenNode::AtStep, std::move(callback)); }  // after each new value
    Tween& OnComplete(Callback callback) { return On(TweenNode::AtComplete, std::move(callback)); }
    Tween& OnKill(Callback callback) { return On(TweenNode::AtKill, std::move(callback)); }  // however it ends
    Tween& OnPause(Callback callback) { return On(TweenNode::AtPause, std::move(callback)); }
    Tween& OnPlay(Callback callback) { return On(TweenNode::AtPlay, std::move(callback)); }  // after a pause

    void Pause() const;
    void Play() const;
    void Kill() const;      // without completing
    void Complete() const;  // plays the rest at once; of endless loops, the one it is in
    // A time within all its loops. Forwards the callbacks in between run, backwards none. It completes in the next
    // update at the earliest.
    void GoTo(float seconds) const;

    // Resolves when it has ended in any way.
    Promise<> WhenDone() const;

    bool IsAlive() const { return Node(); }
    bool IsPlaying() const;
    float Duration() const;  // of one loop

    // All that have the id or the target, but not what is part of a sequence.
    static void PauseAll(int id);
    static void PlayAll(int id);
    static void KillAll(int id);
    static void CompleteAll(int id);
    static void PauseAll(const WeakTarget& target);
    static void PlayAll(const WeakTarget& target);
    static void KillAll(const WeakTarget& target);
    static void CompleteAll(const WeakTarget& target);

    friend bool operator==(const Tween&, const Tween&) = default;

protected:
    friend class Sequence;
    friend class Tweens;
    explicit Tween(TweenNode& node) : node_(&node) {}
    static Tween Start(std::unique_ptr<TweenNode> node);

    // None if it is gone.
    TweenNode* Node() const;
    // None for a part of a sequence, too.
    TweenNode* Root() const;
    // Throws for a part of a sequence.
    TweenNode* RequireWhole() const;

private:
    Tween& Of(const WeakTarget& object);
    Tween& On(TweenNode::Moment moment, Callback callback);

    Ref<TweenNode> node_;
};

// Tweens and callbacks on one line of time. It plays by itself, also when it is empty, and can't grow any more then.
//
// What is added belongs to it: it follows the sequence's time, can't be paused alone and isn't found by its id or
// target. Endless tweens play once in it. A part that is killed or loses its object leaves its time empty; when all the
// objects are gone the sequence ends. In a yoyo, callbacks run on the way there and not on the way back.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& tween);  // after all that is there
    Sequence& Join(const Tween& tween);    // together with the one added last
    Sequence& Insert(float at, const Tween& tween) { return Add(at, tween); }
    Sequence& AppendPause(float seconds);
    Sequence& AppendCallback(Callback callback) { return Append(Call(0, std::move(callback))); }
    Sequence& InsertCallback(float at, Callback callback) { return Insert(at, Call(0, std::move(callback))); }

private:
    SequenceNode* Node() const;
    Sequence& Add(double at, const Tween& tween);
};

}  // namespace Engine
