#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/base/Ref.h"

namespace Engine {

// The part of a delegate that doesn't depend on its parameters. Events hold their handlers as these, so that their
// lists are compiled only once.
class DelegateBase {
public:
    DelegateBase();
    DelegateBase(const DelegateBase& other);
    DelegateBase(DelegateBase&& other) noexcept;
    DelegateBase& operator=(DelegateBase other) noexcept;
    ~DelegateBase();

    explicit operator bool() const { return call_ != nullptr; }
    // False if the delegate is empty or its object was destroyed.
    bool CanCall() const { return call_ && (!handle_.HasTarget() || handle_.IsAlive()); }

    // Comparing the bytes of method pointers also finds a virtual method that was named through the first base class,
    // but not one named through another interface.
    friend bool operator==(const DelegateBase& a, const DelegateBase& b) {
        return a.object_ == b.object_ && a.method_ == b.method_;
    }

private:
    template <class Signature>
    friend class Delegate;

    struct FunctionHolder {
        virtual ~FunctionHolder() = default;
    };
    void Swap(DelegateBase& other) noexcept;
    void SetFunction(FunctionHolder* holder, void* function);

    void* object_ = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> method_{};
    void (*call_)() = nullptr;  // cast from the type that the delegate calls
    WeakHandle handle_;
    std::shared_ptr<FunctionHolder> function_;
};

template <class Signature>
class Delegate;

// A callback: a method of an object, or a function. It holds its object by a weak reference, and calling it does
// nothing once the object is destroyed. Two delegates are equal if they call the same method of the same object; a
// function is equal only to copies of the same delegate.
template <class Result, class... Args>
class Delegate<Result(Args...)> : public DelegateBase {
    template <class... Parameters>
    static constexpr bool Fits = sizeof...(Parameters) == 0 || std::is_invocable_v<Result (*)(Parameters...), Args...>;

public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <MaybeWeakTarget T, class Class>
        requires std::convertible_to<T*, Class*>
    Delegate(T* object, Result (Class::*method)(Args...)) {
        Bind<Class>(object, method);
    }
    template <MaybeWeakTarget T, class Class>
        requires std::convertible_to<const T*, const Class*>
    Delegate(const T* object, Result (Class::*method)(Args...) const) {
        Bind<const Class>(object, method);
    }
    // The method's parameters may be of types that the arguments convert to, or be left out altogether.
    template <MaybeWeakTarget T, class Class, class... Parameters>
        requires std::convertible_to<T*, Class*> && Fits<Parameters...>
    Delegate(T* object, Result (Class::*method)(Parameters...)) {
        Bind<Class>(object, method);
    }

    template <class Function>
        requires(!std::same_as<std::remove_cvref_t<Function>, Delegate> &&
                 std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...>)
    Delegate(Function&& function) {
        using F = std::decay_t<Function>;
        if constexpr (std::is_pointer_v<F> || std::is_same_v<F, std::function<Result(Args...)>>) {
            if (!function) return;
        }
        struct Holder final : FunctionHolder {
            explicit Holder(Function&& function) : function(std::forward<Function>(function)) {}
            F function;
        };
        auto* holder = new Holder(std::forward<Function>(function));
        SetFunction(holder, &holder->function);
        SetCall([](const DelegateBase& self, Args... args) -> Result {
            const auto holder = self.function_;  // keeps it alive, even if the call replaces this delegate
            return (*static_cast<F*>(self.object_))(static_cast<Args&&>(args)...);
        });
    }

    // A function that is called only while its owner exists: event.Add(this, [this](int damage) { ... });
    template <MaybeWeakTarget T, class Function>
        requires(std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...> &&
                 !std::is_member_function_pointer_v<std::decay_t<Function>>)
    Delegate(T* owner, Function&& function) : Delegate(std::forward<Function>(function)) {
        handle_ = WeakHandleOf(owner);
    }

    Result operator()(Args... args) const { return Invoke(*this, static_cast<Args&&>(args)...); }

    // Calls a delegate of this type that is known by its base class.
    static Result Invoke(const DelegateBase& self, Args... args) {
        if (self.CanCall()) return reinterpret_cast<Call>(self.call_)(self, static_cast<Args&&>(args)...);
        if constexpr (!std::is_void_v<Result>) {
            throw std::logic_error("called a delegate whose object was destroyed or never set");
        }
    }

private:
    using Call = Result (*)(const DelegateBase&, Args...);
    void SetCall(Call call) { call_ = reinterpret_cast<void (*)()>(call); }

    template <class Class, class Method>
    void Bind(Class* object, Method method) {
        static_assert(sizeof(Method) <= sizeof(method_));
        object_ = const_cast<std::remove_const_t<Class>*>(object);
        std::memcpy(method_.data(), &method, sizeof(Method));
        handle_ = WeakHandleOf(object);
        SetCall([](const DelegateBase& self, Args... args) -> Result {
            Method called;
            std::memcpy(&called, self.method_.data(), sizeof(Method));
            Class& object = *static_cast<Class*>(self.object_);
            if constexpr (std::is_invocable_v<Method, Class&, Args...>) {
                return (object.*called)(static_cast<Args&&>(args)...);
            } else {
                return (object.*called)();
            }
        });
    }
};

// The part of an event that doesn't depend on its parameters.
class EventBase {
public:
    EventBase() = default;
    EventBase(const EventBase&) = delete;
    EventBase& operator=(const EventBase&) = delete;

    void Clear();
    bool HasHandlers() const;

protected:
    using List = std::vector<DelegateBase>;

    ~EventBase();
    void AddHandler(DelegateBase handler);
    void RemoveHandler(const DelegateBase& handler);
    // The handlers for a call, which may change the event or even destroy it. None if there are none.
    std::shared_ptr<const List> HandlersToCall();

private:
    List& WritableList();
    List RemoveExpired();

    std::shared_ptr<List> handlers_;
};

// A list of handlers, called in the order in which they were added. Handlers that are added or removed during a call
// count from the next call on, but an object that is destroyed meanwhile isn't called. What a handler throws is
// reported, and the others are still called.
template <class... Args>
class Event : public EventBase {
public:
    using Handler = Delegate<void(Args...)>;

    // A handler that is added twice is called twice. Handlers of destroyed objects are freed at the next Add or call.
    void Add(Handler handler) { AddHandler(std::move(handler)); }
    template <class T, class Method>
    void Add(T* object, Method method) {
        AddHandler(Handler(object, method));
    }

    // Removes the last handler that is equal, if there is one.
    void Remove(const Handler& handler) { RemoveHandler(handler); }
    template <class T, class Method>
    void Remove(T* object, Method method) {
        RemoveHandler(Handler(object, method));
    }

    void operator()(Args... args) {
        const auto handlers = HandlersToCall();
        if (!handlers) return;
        for (const DelegateBase& handler : *handlers) CatchAndReport([&] { Handler::Invoke(handler, args...); });
    }
};

}  // namespace Engine
