#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/async/CoroutineParameters.h"
#include "engine/async/Waiter.h"
#include "engine/base/Errors.h"
#include "engine/base/Ref.h"

namespace Engine {

class Component;
class SceneObject;

template <class T>
class PromiseCoroutine;

// The state that copies of a Promise share, except for its value.
class PromiseState {
public:
    PromiseState() = default;
    PromiseState(const PromiseState&) = delete;
    ~PromiseState();

    bool IsSettled() const { return settled_; }
    const std::exception_ptr& Error() const { return error_; }

    // Throws std::logic_error if the caller may not settle the promise: if it is settled already, if a coroutine will
    // settle it, or if this isn't the main thread.
    void RequirePending() const;
    // Lets only the end of a coroutine settle the promise.
    void ReserveForCoroutine() { isCoroutineResult_ = true; }
    void Settle(std::exception_ptr error);
    // Settles and gives up the caller's reference, so that an awaiter that holds the last one can move the value out
    // instead of copying it.
    template <class State>
    static void Settle(std::shared_ptr<State> state, std::exception_ptr error) {
        PromiseState& promise = *state;
        if (!promise.waiters_.IsEmpty()) state = nullptr;  // the waiters keep it alive
        promise.Settle(std::move(error));
    }
    // Settles at the end of a coroutine: whoever awaits the result resumes after the coroutine has returned.
    void SettleAfterCoroutine(std::exception_ptr error);
    void Add(Waiter& waiter) { waiters_.Add(waiter); }
    // Returns the error, if there is one, and marks it as handled, so that it won't be reported.
    std::exception_ptr TakeError() {
        errorTaken_ = settled_;
        return error_;
    }

private:
    WaiterList waiters_;
    std::exception_ptr error_;
    bool isCoroutineResult_ = false;
    bool settled_ = false;
    bool errorTaken_ = false;
};

// The state that copies of a Promise share.
template <class T>
struct PromiseStateOf : PromiseState {
    std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> value;
};

// A result that comes later. It settles once, on the main thread: Resolve gives it a value, and Reject an error.
// Whoever awaits it resumes before these return. Copies share one result. An error that nobody looked at is reported
// when the last copy is destroyed.
//
// A coroutine that returns a Promise must belong to an object that lives as long as the app. A component awaits in a
// Routine instead.
template <class T = void>
class Promise {
public:
    using ValueType = T;

    Promise() : state_(std::make_shared<PromiseStateOf<T>>()) {}

    bool IsSettled() const { return state_->IsSettled(); }
    bool IsResolved() const { return IsSettled() && !state_->Error(); }
    bool IsRejected() const { return IsSettled() && state_->Error(); }
    // The error of a rejected promise, for callers that can't await it. It counts as handled then.
    std::exception_ptr TakeError() const { return state_->TakeError(); }

    // Settling twice throws std::logic_error. So does settling the promise that a coroutine, Then, Catch or Finally
    // returned.
    template <class... Args>
    void Resolve(Args&&... value) const& {
        state_->RequirePending();
        state_->value.emplace(std::forward<Args>(value)...);
        state_->Settle(nullptr);
    }
    template <class... Args>
    void Resolve(Args&&... value) && {
        state_->RequirePending();
        state_->value.emplace(std::forward<Args>(value)...);
        PromiseState::Settle(std::move(state_), nullptr);
    }
    void Reject(std::exception_ptr error) const {
        state_->RequirePending();
        if (!error) throw std::logic_error("a promise was rejected without an error");
        state_->Settle(std::move(error));
    }
    template <class Error>
        requires std::is_base_of_v<std::exception, Error>
    void Reject(Error error) const {
        Reject(std::make_exception_ptr(std::move(error)));
    }

    template <class... Args>
    static Promise Resolved(Args&&... value) {
        Promise promise;
        promise.Resolve(std::forward<Args>(value)...);
        return promise;
    }
    template <class Error>
    static Promise Rejected(Error error) {
        Promise promise;
        promise.Reject(std::move(error));
        return promise;
    }

    // These call back whenever the promise settles, even if objects that a lambda captured are destroyed by then. A
    // callback that uses `this` or a component needs an owner; see below.

    // Calls `next` with the value, and returns a promise of its result. If `next` returns a promise, that one is
    // awaited.
    template <class Next>
    auto Then(Next next) const;
    // Calls `handle` with the std::exception_ptr if there was an error. Its result replaces the value.
    template <class Handle>
    Promise Catch(Handle handle) const;
    // Calls `last` when the promise has settled, with a value or an error.
    template <class Last>
    Promise Finally(Last last) const;

    // The same for a lambda or method that is called only while its owner exists:
    //
    //   prices.Then(this, &Shop::ShowPrices).Catch(this, [this](std::exception_ptr) { ShowRetry(); });
    //
    // Once the owner is destroyed, Then rejects its promise with Cancelled, while Catch and Finally pass the result on.
    template <class Owner, class Next>
    auto Then(Owner* owner, Next next) const;
    template <class Owner, class Handle>
    Promise Catch(Owner* owner, Handle handle) const;
    template <class Owner, class Last>
    Promise Finally(Owner* owner, Last last) const;

    // Awaits until the promise has settled, and ignores the result.
    class [[nodiscard]] SettledAwaiter : public CoroutineWaiter {
    public:
        explicit SettledAwaiter(std::shared_ptr<PromiseStateOf<T>> state) : state_(std::move(state)) {}

        bool await_ready() const { return false; }
        template <class Coroutine>
        bool await_suspend(std::coroutine_handle<Coroutine> coroutine) {
            this->SetCoroutine(coroutine);
            if (this->IsStopped()) return true;
            if (state_->IsSettled()) return false;
            state_->Add(*this);
            return true;
        }
        void await_resume() const {}

    protected:
        std::shared_ptr<PromiseStateOf<T>> state_;
    };
    SettledAwaiter WhenSettled() const { return SettledAwaiter(state_); }

    // Awaits the value. Throws the error of a rejected promise.
    class [[nodiscard]] Awaiter : public SettledAwaiter {
    public:
        using SettledAwaiter::SettledAwaiter;

        T await_resume() const {
            auto& state = *this->state_;
            if (auto error = state.TakeError()) std::rethrow_exception(error);
            if constexpr (!std::is_void_v<T>) {
                if constexpr (std::is_copy_constructible_v<T>) {
                    if (this->state_.use_count() > 1) return *state.value;  // other copies may still need it
                    return std::move(*state.value);
                } else {
                    if (!state.value) throw std::logic_error("a value that can't be copied was awaited twice");
                    return *std::exchange(state.value, std::nullopt);
                }
            }
        }
    };
    Awaiter operator co_await() const& { return Awaiter(state_); }
    Awaiter operator co_await() && { return Awaiter(std::move(state_)); }

private:
    friend class PromiseCoroutine<T>;
    explicit Promise(std::shared_ptr<PromiseStateOf<T>> state) : state_(std::move(state)) {}

    std::shared_ptr<PromiseStateOf<T>> state_;
};

// The coroutine behind a function that returns a Promise. It runs at once up to its first co_await. Its frame is
// destroyed before those who await the result resume.
template <class T>
class PromiseCoroutineBase : public PendingCoroutine {
public:
    PromiseCoroutineBase()
        : PendingCoroutine(
              std::coroutine_handle<PromiseCoroutine<T>>::from_promise(static_cast<PromiseCoroutine<T>&>(*this))) {
        state_->ReserveForCoroutine();
    }

    std::suspend_never initial_suspend() const noexcept { return {}; }
    auto final_suspend() const noexcept {
        struct End {
            bool await_ready() const noexcept { return false; }
            void await_suspend(std::coroutine_handle<PromiseCoroutine<T>> coroutine) const noexcept {
                auto state = std::move(coroutine.promise().state_);
                auto error = std::move(coroutine.promise().error_);
                coroutine.destroy();
                state->SettleAfterCoroutine(std::move(error));
            }
            void await_resume() const noexcept {}
        };
        return End{};
    }
    void unhandled_exception() noexcept { error_ = std::current_exception(); }

protected:
    std::shared_ptr<PromiseStateOf<T>> state_ = std::make_shared<PromiseStateOf<T>>();
    std::exception_ptr error_;
};

template <class T>
class PromiseCoroutine : public PromiseCoroutineBase<T> {
public:
    Promise<T> get_return_object() const { return Promise<T>(this->state_); }
    template <class Value>
    void return_value(Value&& value) {
        this->state_->value.emplace(std::forward<Value>(value));
    }
};

template <>
class PromiseCoroutine<void> : public PromiseCoroutineBase<void> {
public:
    Promise<void> get_return_object() const { return Promise<void>(state_); }
    void return_void() { state_->value.emplace(); }
};

}  // namespace Engine

template <class T, class... Parameters>
struct std::coroutine_traits<Engine::Promise<T>, Parameters...> : Engine::CoroutineParameters<Parameters...> {
    template <class Class>
    static constexpr bool Takes = (std::is_convertible_v<std::remove_reference_t<Parameters>*, const Class*> || ...);
    static_assert(!Takes<Engine::Component> && !Takes<Engine::SceneObject>,
                  "a component or scene object may be destroyed before the coroutine resumes: await in a Routine");
    using promise_type = Engine::PromiseCoroutine<T>;
};

namespace Engine {

template <class T>
inline constexpr bool IsPromise = false;
template <class T>
inline constexpr bool IsPromise<Promise<T>> = true;

// The type of a callback's final value: T, also if it returns a Promise<T>.
template <class Result>
struct UnwrapPromise {
    using Type = Result;
};
template <class T>
struct UnwrapPromise<Promise<T>> {
    using Type = T;
};

template <class Function, class... Args>
auto CallAndAwait(Function function, Args... args)
    -> Promise<typename UnwrapPromise<std::invoke_result_t<Function&, Args...>>::Type> {
    if constexpr (IsPromise<std::invoke_result_t<Function&, Args...>>) {
        co_return co_await function(std::move(args)...);
    } else {
        co_return function(std::move(args)...);
    }
}

template <class T>
template <class Next>
auto Promise<T>::Then(Next next) const {
    if constexpr (std::is_void_v<T>) {
        return [](Promise self, Next next) -> decltype(CallAndAwait(next)) {
            co_await std::move(self);
            co_return co_await CallAndAwait(std::move(next));
        }(*this, std::move(next));
    } else {
        return [](Promise self, Next next) -> decltype(CallAndAwait(next, std::declval<T>())) {
            co_return co_await CallAndAwait(std::move(next), co_await std::move(self));
        }(*this, std::move(next));
    }
}

template <class T>
template <class Handle>
Promise<T> Promise<T>::Catch(Handle handle) const {
    return [](Promise self, Handle handle) -> Promise {
        std::exception_ptr error;
        try {
            co_return co_await std::move(self);
        } catch (...) {
            error = std::current_exception();
        }
        co_return co_await CallAndAwait(std::move(handle), std::move(error));
    }(*this, std::move(handle));
}

template <class T>
template <class Last>
Promise<T> Promise<T>::Finally(Last last) const {
    return [](Promise self, Last last) -> Promise {
        co_await self.WhenSettled();
        last();
        co_return co_await std::move(self);
    }(*this, std::move(last));
}

// A method with its object bound to it, or the function itself.
template <class Owner, class Function>
auto BindTo(Owner* owner, Function function) {
    if constexpr (std::is_member_function_pointer_v<Function>) {
        return std::bind_front(function, owner);
    } else {
        return function;
    }
}

template <class T>
template <class Owner, class Next>
auto Promise<T>::Then(Owner* owner, Next next) const {
    return Then([ownerHandle = WeakHandleOf(owner),
                 next = BindTo(owner, std::move(next))]<class... Value>(Value&&... value) mutable -> decltype(auto) {
        if (!ownerHandle.IsAlive()) throw Cancelled();
        return next(std::forward<Value>(value)...);
    });
}

template <class T>
template <class Owner, class Handle>
Promise<T> Promise<T>::Catch(Owner* owner, Handle handle) const {
    return Catch([ownerHandle = WeakHandleOf(owner),
                  handle = BindTo(owner, std::move(handle))](std::exception_ptr error) mutable -> decltype(auto) {
        if (!ownerHandle.IsAlive()) std::rethrow_exception(std::move(error));
        return handle(std::move(error));
    });
}

template <class T>
template <class Owner, class Last>
Promise<T> Promise<T>::Finally(Owner* owner, Last last) const {
    return Finally([ownerHandle = WeakHandleOf(owner), last = BindTo(owner, std::move(last))]() mutable {
        if (ownerHandle.IsAlive()) last();
    });
}

// Resolves when all promises have resolved. Rejects as soon as one rejects.
template <class T>
Promise<> WhenAllResolved(const std::vector<Promise<T>>& promises) {
    if (promises.empty()) return Promise<>::Resolved();
    Promise<> all;
    auto remaining = std::make_shared<std::size_t>(promises.size());
    for (const Promise<T>& promise : promises) {
        [](Promise<T> one, Promise<> all, std::shared_ptr<std::size_t> remaining) -> Promise<> {
            co_await one.WhenSettled();
            if (all.IsSettled()) co_return;
            if (auto error = one.TakeError()) {
                all.Reject(std::move(error));
            } else if (--*remaining == 0) {
                all.Resolve();
            }
        }(promise, all, remaining);
    }
    return all;
}

// The values of all promises, in their order. Rejects as soon as one rejects.
template <class T>
auto All(std::vector<Promise<T>> promises) -> Promise<std::conditional_t<std::is_void_v<T>, void, std::vector<T>>> {
    co_await WhenAllResolved(promises);
    if constexpr (!std::is_void_v<T>) {
        std::vector<T> values;
        for (Promise<T>& promise : promises) values.push_back(co_await std::move(promise));
        co_return values;
    }
}

}  // namespace Engine
