#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/tween/TweenNode.h"
#include "engine/tween/ValueTween.h"

namespace Engine {

class Component;
class SceneObject;
class SequenceNode;

// An animation of a value over time. Copies of a Tween control the same animation. It exists until it has completed or
// was killed; after that, every call on it does nothing.
//
// It starts in the frame after the one that created it. After its delay it calls OnStart and reads the start value.
// When its target is destroyed, it is killed without further callbacks.
class Tween {
public:
    using Callback = Delegate<void()>;
    static constexpr int Endless = TweenNode::Endless;

    Tween() = default;

    // Animates from the value of `get` to `end`, and calls `set` with each new value. Works for numbers, vectors,
    // colours and rotations. If `get` or `set` use an object, make it the target with SetTarget.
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
            .SetObject(object);
    }
    // Animates only one component of a vector: 0 for x, 1 for y.
    template <int Axis, class Object, class Get, class Set>
    static Tween AxisTo(Object& object, Get get, Set set, float end, float duration) {
        return To([&object, get] { return std::invoke(get, object)[Axis]; },
                  [&object, get, set](float value) {
                      auto vector = std::invoke(get, object);
                      vector[Axis] = value;
                      std::invoke(set, object, vector);
                  },
                  end, duration)
            .SetObject(object);
    }
    // Calls `add` with the change since the last step, so that several tweens can change one value together.
    template <class Object, class Add, class T>
    static Tween By(Object& object, Add add, T change, float duration) {
        auto addTo = [&object, add](const T& step) { std::invoke(add, object, step); };
        return Start(std::make_unique<ChangeTween<T, decltype(addTo)>>(addTo, change, duration)).SetObject(object);
    }
    // Calls back once after the delay, even if objects that a lambda captured are destroyed by then.
    static Tween Call(float delay, Callback callback);
    // The same for a method of the owner, or a lambda that uses it: Tween::Call(1, this, &Door::Close). The owner
    // becomes the target.
    template <class Owner, class Function>
    static Tween Call(float delay, Owner* owner, Function function) {
        return Call(delay, Callback(owner, std::move(function))).SetTarget(*owner);
    }

    // SetDelay and SetLoops throw if the tween is part of a sequence.
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    Tween& SetEase(Ease ease);  // default: OutQuad; Linear for a sequence
    Tween& SetId(int id);
    Tween& SetTarget(const WeakTarget& target);
    Tween& SetTarget(const SceneObject& target);
    Tween& SetTarget(const Component& target);
    Tween& SetTimeScale(float scale);  // speed, on top of the game's time scale; 1 is normal
    // Follows real time instead of game time. Tweens of UI objects always do.
    Tween& SetRealTime();

    // Callbacks; several may be added for one event. A lambda that uses another object than the target has to name it
    // as its owner: MoveTo(coin, purse, 1).OnComplete({this, [this] { ShowCoins(); }})
    Tween& OnStart(Callback callback) { return On(TweenNode::AtStart, std::move(callback)); }
    Tween& OnStep(Callback callback) { return On(TweenNode::AtStep, std::move(callback)); }  // after each new value
    Tween& OnComplete(Callback callback) { return On(TweenNode::AtComplete, std::move(callback)); }
    Tween& OnKill(Callback callback) { return On(TweenNode::AtKill, std::move(callback)); }  // also after completing
    Tween& OnPause(Callback callback) { return On(TweenNode::AtPause, std::move(callback)); }
    Tween& OnPlay(Callback callback) { return On(TweenNode::AtPlay, std::move(callback)); }  // after a pause

    void Pause() const;
    void Play() const;
    void Kill() const;      // stops it where it is
    void Complete() const;  // jumps to the end; an endless tween ends with its current loop
    // Jumps to a time in seconds, counted over all loops. Forwards it runs the callbacks in between; backwards it
    // doesn't. The tween completes in the next update at the earliest.
    void GoTo(float seconds) const;

    // Resolves when the tween has completed or was killed.
    Promise<> WhenDone() const;

    bool IsAlive() const { return Node(); }
    bool IsPlaying() const;
    float Duration() const;  // of one loop, in seconds

    // These affect all tweens with the id or target, except those that are part of a sequence.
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

    // Null if the tween has ended.
    TweenNode* Node() const;
    // Null also for a part of a sequence.
    TweenNode* Standalone() const;
    // Throws for a part of a sequence.
    TweenNode* RequireStandalone() const;

private:
    template <class Object>
    Tween& SetObject(const Object& object) {
        node_->object_ = WeakHandle(object);
        return SetTarget(object);
    }
    Tween& On(TweenNode::Moment moment, Callback callback);

    Ref<TweenNode> node_;
};

// Plays tweens and callbacks one after the other or at set times. It starts by itself in the next frame, also when it
// is empty; after that, adding to it throws.
//
// A tween that is added follows the sequence's time. It can't be paused alone, and PauseAll, KillAll etc. don't find it
// by its id or target. Endless tweens play once. If a part is killed or its object is destroyed, the others keep their
// times; once the objects of all parts are destroyed, the sequence is killed. In yoyo loops, callbacks run only
// forwards.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& tween);  // starts when all others have ended
    Sequence& Join(const Tween& tween);    // starts together with the last one added
    Sequence& Insert(float at, const Tween& tween) { return Add(at, tween); }
    Sequence& AppendPause(float seconds);
    Sequence& AppendCallback(Callback callback) { return Append(Call(0, std::move(callback))); }
    Sequence& InsertCallback(float at, Callback callback) { return Insert(at, Call(0, std::move(callback))); }

private:
    SequenceNode* Node() const;
    Sequence& Add(double at, const Tween& tween);
};

}  // namespace Engine
