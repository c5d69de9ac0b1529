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

// Something to call: the method of a WeakTarget object, or a function. Once the object is gone, calling does nothing.
// Two delegates are equal if they call the same method of the same object; functions are equal only to their copies.
template <class Result, class... Args>
class Delegate<Result(Args...)> {
    template <class... Taken>
    static constexpr bool Fits = sizeof...(Taken) == 0 || std::is_invocable_v<Result (*)(Taken...), Args...>;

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
    // A method may also take what the arguments convert to, or nothing.
    template <MaybeWeakTarget T, class Class, class... Taken>
    requires std::convertible_to<T*, Class*> && Fits<Taken...> Delegate(T* object, Result (Class::*method)(Taken...)) {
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
            auto function = self.function_;  // lives until it returns, though it may replace this delegate
            return (*static_cast<F*>(function.get()))(static_cast<Args&&>(args)...);
        };
    }

    // A function that is called only while its owner lives: event.Add(this, [this](int damage) { ... });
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
            if (!CanCall()) throw std::logic_error("called a delegate whose object is gone or was never set");
            return call_(*this, static_cast<Args&&>(args)...);
        }
    }

    explicit operator bool() const { return call_ != nullptr; }
    // False once the object that it calls is gone.
    bool CanCall() const { return call_ && (!handle_.Attached() || handle_.Alive()); }

    // A virtual method has the same bytes in a class that overrides it as in its first base class, though not as in its
    // other interfaces.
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

// A list of handlers, called in the order in which they were added. Raising works on the list as it was when it began,
// but never calls an object that has been destroyed since. What a handler throws is reported, and the others are still
// called.
template <class... Args>
class Event {
public:
    using Handler = Delegate<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { Clear(); }  // while what the handlers hold can still use this event

    // Adding a handler twice calls it twice. When its object is gone, the event frees what the handler holds the next
    // time that it is raised or gets another handler.
    void Add(Handler handler) {
        const List gone = TakeGone();
        OwnList().push_back(std::move(handler));
    }
    template <class T, class Method>
    void Add(T* object, Method method) {
        Add(Handler(object, method));
    }

    // Takes the last equal handler off, if there is one.
    void Remove(const Handler& handler) {
        if (!handlers_) return;
        auto& list = OwnList();
        const auto last = std::find(list.rbegin(), list.rend(), handler);
        if (last == list.rend()) return;
        const Handler removed = std::move(*last);  // freed when the list is in order, because that may change it
        list.erase(std::next(last).base());
    }
    template <class T, class Method>
    void Remove(T* object, Method method) {
        Remove(Handler(object, method));
    }

    void Clear() { handlers_.reset(); }

    bool HasHandlers() const { return handlers_ && std::any_of(handlers_->begin(), handlers_->end(), CanCall); }

    void operator()(Args... args) {
        const List gone = TakeGone();
        const auto handlers = handlers_;  // keeps this list, though a handler may change the event or even destroy it
        if (!handlers) return;
        for (const Handler& handler : *handlers) Guarded([&] { handler(args...); });
    }

private:
    using List = std::vector<Handler>;

    static bool CanCall(const Handler& handler) { return handler.CanCall(); }

    // The list to change: a copy of its own while somebody is still walking the old one.
    List& OwnList() {
        if (!handlers_) {
            handlers_ = std::make_shared<List>();
        } else if (handlers_.use_count() > 1) {
            handlers_ = std::make_shared<List>(*handlers_);
        }
        return *handlers_;
    }

    // Takes the handlers off whose objects are gone. The caller frees them last, because what they hold may use the
    // event as it goes.
    List TakeGone() {
        if (!handlers_ || std::all_of(handlers_->begin(), handlers_->end(), CanCall)) return {};
        List& list = OwnList();
        const auto firstGone = std::stable_partition(list.begin(), list.end(), CanCall);
        List gone(std::move_iterator(firstGone), std::move_iterator(list.end()));
        list.erase(firstGone, list.end());
        return gone;
    }

    std::shared_ptr<List> handlers_;
};

}  // namespace Engine
