#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace Engine {

template <class Signature>
class Delegate;

// Something to call: an object's method, or a function. Two delegates are equal if they call the same method of the
// same object; functions are equal only to their copies. Calling a Watched object that is gone does nothing.
template <class Result, class... Args>
class Delegate<Result(Args...)> {
    template <class... Taken>
    static constexpr bool Fits = sizeof...(Taken) == 0 || std::is_invocable_v<Result (*)(Taken...), Args...>;

public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class Class>
    requires std::convertible_to<T*, Class*> Delegate(T* object, Result (Class::*method)(Args...)) {
        Bind<Class>(object, method);
    }
    template <class T, class Class>
    requires std::convertible_to<const T*, const Class*> Delegate(const T* object,
                                                                  Result (Class::*method)(Args...) const) {
        Bind<const Class>(object, method);
    }
    // A method may also take what the arguments convert to, or nothing.
    template <class T, class Class, class... Taken>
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
    template <class T, class Function>
    requires(std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...> &&
             !std::is_member_function_pointer_v<std::decay_t<Function>>) Delegate(T* owner, Function&& function)
        : Delegate(std::forward<Function>(function)) {
        line_ = LifelineOf(owner);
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
    bool CanCall() const { return call_ && (!line_.Attached() || line_.Alive()); }

    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.object_ == b.object_ && a.call_ == b.call_ && a.method_ == b.method_;
    }

private:
    using MethodBytes = std::array<std::byte, 2 * sizeof(void*)>;

    template <class Class, class Method>
    void Bind(Class* object, Method method) {
        static_assert(sizeof(Method) <= sizeof(MethodBytes));
        object_ = const_cast<std::remove_const_t<Class>*>(object);
        std::memcpy(method_.data(), &method, sizeof(Method));
        line_ = LifelineOf(object);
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
    Lifeline line_;
    std::shared_ptr<void> function_;
};

// A list of handlers, called in the order in which they were added. Raising works on the list as it was when it began,
// but never calls a Watched object that has been destroyed since.
template <class... Args>
class Event {
public:
    using Handler = Delegate<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    // Adding a handler twice calls it twice.
    void Add(Handler handler) {
        auto& list = OwnList();
        std::erase_if(list, [](const Handler& old) { return !old.CanCall(); });
        list.push_back(std::move(handler));
    }
    template <class T, class Method>
    void Add(T* object, Method method) {
        Add(Handler(object, method));
    }

    // Takes the last equal handler off, if there is one.
    void Remove(const Handler& handler) {
        if (!handlers_) return;
        auto& list = OwnList();
        auto last = std::find(list.rbegin(), list.rend(), handler);
        if (last != list.rend()) list.erase(std::next(last).base());
    }
    template <class T, class Method>
    void Remove(T* object, Method method) {
        Remove(Handler(object, method));
    }

    void Clear() { handlers_.reset(); }

    bool HasHandlers() const {
        return handlers_ && std::any_of(handlers_->begin(), handlers_->end(), [](auto& h) { return h.CanCall(); });
    }

    void operator()(Args... args) const {
        auto handlers = handlers_;  // keeps this list, though a handler may change the event or even destroy it
        if (!handlers) return;
        for (const Handler& handler : *handlers) handler(args...);
    }

private:
    using List = std::vector<Handler>;

    // The list to change: a copy of its own while somebody is still walking the old one.
    List& OwnList() {
        if (!handlers_) {
            handlers_ = std::make_shared<List>();
        } else if (handlers_.use_count() > 1) {
            handlers_ = std::make_shared<List>(*handlers_);
        }
        return *handlers_;
    }

    std::shared_ptr<List> handlers_;
};

}  // namespace Engine
