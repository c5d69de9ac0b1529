#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <iterator>
#include <memory>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/base/Ref.h"

namespace Engine {

template <class Signature>
class Delegate;

// A callback: a method of an object, or a function. It holds its object by a weak reference, and calling it does
// nothing once the object is destroyed. Two delegates are equal if they call the same method of the same object; a
// function is equal only to copies of the same delegate.
template <class Result, class... Args>
class Delegate<Result(Args...)> {
    template <class... Parameters>
    static constexpr bool Fits = sizeof...(Parameters) == 0 || std::is_invocable_v<Result (*)(Parameters...), Args...>;

public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}
    Delegate(const Delegate&) = default;
    Delegate(Delegate&& other) noexcept { Swap(other); }
    Delegate& operator=(Delegate other) noexcept {
        Swap(other);
        return *this;
    }

    template <MaybeWeakTarget T, class Class>
    requires std::convertible_to<T*, Class*> Delegate(T* object, Result (Class::*method)(Args...)) {
        Bind<Class>(object, method);
    }
    template <MaybeWeakTarget T, class Class>
    requires std::convertible_to<const T*, const Class*> Delegate(const T* object,
                                                                  Result (Class::*method)(Args...) const) {
        Bind<const Class>(object, method);
    }
    // The method's parameters may be of types that the arguments convert to, or be left out altogether.
    template <MaybeWeakTarget T, class Class, class... Parameters>
    requires std::convertible_to<T*, Class*> && Fits<Parameters...> Delegate(T* object,
                                                                             Result (Class::*method)(Parameters...)) {
        Bind<Class>(object, method);
    }

    template <class Function>
    requires(!std::same_as<std::remove_cvref_t<Function>, Delegate> &&
             std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...>) Delegate(Function&& function) {
        using F = std::decay_t<Function>;
        if constexpr (std::is_pointer_v<F> || std::is_same_v<F, std::function<Result(Args...)>>) {
            if (!function) return;
        }
        auto shared = std::make_shared<F>(std::forward<Function>(function));
        object_ = shared.get();
        function_ = std::move(shared);
        call_ = [](const Delegate& self, Args... args) -> Result {
            auto function = self.function_;  // keeps it alive, even if the call replaces this delegate
            return (*static_cast<F*>(function.get()))(static_cast<Args&&>(args)...);
        };
    }

    // A function that is called only while its owner exists: event.Add(this, [this](int damage) { ... });
    template <MaybeWeakTarget T, class Function>
    requires(std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...> &&
             !std::is_member_function_pointer_v<std::decay_t<Function>>) Delegate(T* owner, Function&& function)
        : Delegate(std::forward<Function>(function)) {
        handle_ = WeakHandleOf(owner);
    }

    Result operator()(Args... args) const {
        if constexpr (std::is_void_v<Result>) {
            if (CanCall()) call_(*this, static_cast<Args&&>(args)...);
        } else {
            if (!CanCall()) throw std::logic_error("called a delegate whose object was destroyed or never set");
            return call_(*this, static_cast<Args&&>(args)...);
        }
    }

    explicit operator bool() const { return call_ != nullptr; }
    // False if the delegate is empty or its object was destroyed.
    bool CanCall() const { return call_ && (!handle_.HasTarget() || handle_.IsAlive()); }

    // Comparing the bytes of method pointers also finds a virtual method that was named through the first base class,
    // but not one named through another interface.
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.object_ == b.object_ && a.method_ == b.method_;
    }

private:
    using MethodBytes = std::array<std::byte, 2 * sizeof(void*)>;

    void Swap(Delegate& other) noexcept {
        std::swap(object_, other.object_);
        std::swap(method_, other.method_);
        std::swap(call_, other.call_);
        std::swap(handle_, other.handle_);
        std::swap(function_, other.function_);
    }

    template <class Class, class Method>
    void Bind(Class* object, Method method) {
        static_assert(sizeof(Method) <= sizeof(MethodBytes));
        object_ = const_cast<std::remove_const_t<Class>*>(object);
        std::memcpy(method_.data(), &method, sizeof(Method));
        handle_ = WeakHandleOf(object);
        call_ = [](const Delegate& self, Args... args) -> Result {
            Method called;
            std::memcpy(&called, self.method_.data(), sizeof(Method));
            Class& object = *static_cast<Class*>(self.object_);
            if constexpr (std::is_invocable_v<Method, Class&, Args...>) {
                return (object.*called)(static_cast<Args&&>(args)...);
            } else {
                return (object.*called)();
            }
        };
    }

    void* object_ = nullptr;
    MethodBytes method_{};
    Result (*call_)(const Delegate&, Args...) = nullptr;
    WeakHandle handle_;
    std::shared_ptr<void> function_;
};

// A list of handlers, called in the order in which they were added. Handlers that are added or removed during a call
// count from the next call on, but an object that is destroyed meanwhile isn't called. What a handler throws is
// reported, and the others are still called.
template <class... Args>
class Event {
public:
    using Handler = Delegate<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { Clear(); }  // first, because destructors of what the handlers hold may use this event

    // A handler that is added twice is called twice. Handlers of destroyed objects are freed at the next Add or call.
    void Add(Handler handler) {
        const List expired = RemoveExpired();
        WritableList().push_back(std::move(handler));
    }
    template <class T, class Method>
    void Add(T* object, Method method) {
        Add(Handler(object, method));
    }

    // Removes the last handler that is equal, if there is one.
    void Remove(const Handler& handler) {
        if (!handlers_) return;
        auto& list = WritableList();
        const auto last = std::find(list.rbegin(), list.rend(), handler);
        if (last == list.rend()) return;
        const Handler removed = std::move(*last);  // freed last, because its destructor may change the list
        list.erase(std::next(last).base());
    }
    template <class T, class Method>
    void Remove(T* object, Method method) {
        Remove(Handler(object, method));
    }

    void Clear() { handlers_.reset(); }

    bool HasHandlers() const { return handlers_ && std::any_of(handlers_->begin(), handlers_->end(), CanCall); }

    void operator()(Args... args) {
        const List expired = RemoveExpired();
        const auto handlers = handlers_;  // a handler may change the event or even destroy it
        if (!handlers) return;
        for (const Handler& handler : *handlers) CatchAndReport([&] { handler(args...); });
    }

private:
    using List = std::vector<Handler>;

    static bool CanCall(const Handler& handler) { return handler.CanCall(); }

    // The list for changes: a copy while a call still iterates over the old one.
    List& WritableList() {
        if (!handlers_) {
            handlers_ = std::make_shared<List>();
        } else if (handlers_.use_count() > 1) {
            handlers_ = std::make_shared<List>(*handlers_);
        }
        return *handlers_;
    }

    // Removes the handlers whose objects were destroyed. The caller frees them last, because their destructors may use
    // the event.
    List RemoveExpired() {
        if (!handlers_ || std::all_of(handlers_->begin(), handlers_->end(), CanCall)) return {};
        List& list = WritableList();
        const auto firstExpired = std::stable_partition(list.begin(), list.end(), CanCall);
        List expired(std::move_iterator(firstExpired), std::move_iterator(list.end()));
        list.erase(firstExpired, list.end());
        return expired;
    }

    std::shared_ptr<List> handlers_;
};

}  // namespace Engine
