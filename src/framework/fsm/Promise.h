#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Brimwick::FSM {

using Action = Engine::Delegate<void()>;

// A list of actions: those that always run come first, then those that run only once. If one of the latter throws, they
// run again next time.
class ActionList {
public:
    void Add(Action action) { always_.push_back(std::move(action)); }
    void AddOnce(Action action) { once_.push_back(std::move(action)); }

    void Run() {
        for (std::size_t i = 0, count = always_.size(); i < count; ++i) always_[i]();
        std::vector<Action> once = std::exchange(once_, {});
        try {
            for (const Action& action : once) action();
        } catch (...) {
            once_.insert(once_.begin(), once.begin(), once.end());
            throw;
        }
    }

private:
    std::vector<Action> always_, once_;
};

// A condition that a transition waits for. Other than an Engine::Promise it can be reset and resolved again.
class Promise {
public:
    void Resolve() {
        if (!std::exchange(resolved_, true)) callbacks_.Run();
    }
    void Reset() { resolved_ = false; }

    // Calls back each time that the promise is resolved; also at once if it already is.
    Promise& Done(Action callback) {
        callbacks_.Add(callback);
        if (resolved_) callback();
        return *this;
    }
    // Calls back only once: when the promise is next resolved, or at once if it already is.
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

// Waits until all promises of a transition are resolved.
class Deferred : public Engine::WeakTarget {
public:
    void Chain(Promise& promise) {
        ++promises_;
        promise.Done({this, &Deferred::CountResolved});
    }
    // Adds a callback that runs at the end of each wait.
    void Done(Action callback) { callbacks_.Add(std::move(callback)); }

    // Starts a new wait: promises that were resolved earlier don't count.
    void Reset() {
        resolved_ = 0;
        last_ = nullptr;
    }
    // Calls the callbacks and then `last`: now, or when all promises are resolved.
    void Resolve(Action last) {
        last_ = std::move(last);
        FinishIfAllResolved();
    }

private:
    void CountResolved() {
        ++resolved_;
        FinishIfAllResolved();
    }
    void FinishIfAllResolved() {
        if (!last_ || resolved_ < promises_) return;
        const Action last = std::exchange(last_, nullptr);
        callbacks_.Run();
        last();
    }

    ActionList callbacks_;
    Action last_;
    int promises_ = 0;
    int resolved_ = 0;
};

}  // namespace Brimwick::FSM
