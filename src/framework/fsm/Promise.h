#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Brimwick::FSM {

using Action = Engine::Delegate<void()>;

// What runs at some occasion: first the actions that always run, then those that run once.
class ActionList {
public:
    void Add(Action action) { always_.push_back(std::move(action)); }
    void AddOnce(Action action) { once_.push_back(std::move(action)); }

    void Run() {
        for (std::size_t i = 0, count = always_.size(); i < count; ++i) always_[i]();
        for (const Action& action : std::exchange(once_, {})) action();
    }

private:
    std::vector<Action> always_, once_;
};

// Something that a transition waits for, each time anew: after a reset it can be resolved again.
class Promise {
public:
    void Resolve() {
        if (!std::exchange(resolved_, true)) callbacks_.Run();
    }
    void Reset() { resolved_ = false; }

    // Calls back each time that the promise is resolved, at once if it already is.
    Promise& Done(Action callback) {
        callbacks_.Add(callback);
        if (resolved_) callback();
        return *this;
    }
    // Calls back the next time only, at once if the promise is resolved already.
    Promise& DoneOnce(Action callback) {
        if (resolved_) {
            callback();
        } else {
            callbacks_.AddOnce(std::move(callback));
        }
        return *this;
    }

private:
    ActionList callbacks_;
    bool resolved_ = false;
};

// The wait of a transition for its promises.
class Deferred : public Engine::WeakTarget {
public:
    void Chain(Promise& promise) {
        ++awaited_;
        promise.Done({this, &Deferred::Count});
    }
    // Calls back at the end of each wait.
    void Done(Action callback) { callbacks_.Add(std::move(callback)); }

    // What was resolved before doesn't count.
    void Reset() {
        arrived_ = 0;
        last_ = nullptr;
    }
    // Ends the wait with `last`: now, or when the last promise is resolved.
    void Resolve(Action last) {
        last_ = std::move(last);
        EndIfAllCame();
    }

private:
    void Count() {
        ++arrived_;
        EndIfAllCame();
    }
    void EndIfAllCame() {
        if (!last_ || arrived_ < awaited_) return;
        const Action last = std::exchange(last_, nullptr);
        callbacks_.Run();
        last();
    }

    ActionList callbacks_;
    Action last_;
    int awaited_ = 0;
    int arrived_ = 0;
};

}  // namespace Brimwick::FSM
