#pragma once

#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Engine {

class Watched;

// Tells whether an object still lives, also after it is gone. Main thread only, like all that it watches.
class Lifeline {
public:
    Lifeline() = default;
    explicit Lifeline(const Watched& object);
    Lifeline(const Lifeline& other) noexcept : watch_(other.watch_) { Hold(); }
    Lifeline(Lifeline&& other) noexcept : watch_(std::exchange(other.watch_, nullptr)) {}
    Lifeline& operator=(Lifeline other) noexcept {
        std::swap(watch_, other.watch_);
        return *this;
    }
    ~Lifeline() { Release(); }

    bool Alive() const { return watch_ && watch_->alive; }
    // Whether there was an object at all, alive or not.
    bool Attached() const { return watch_ != nullptr; }

private:
    friend class Watched;
    struct Watch {
        bool alive = true;
        int users = 1;
    };

    void Hold() const {
        if (watch_) ++watch_->users;
    }
    void Release() {
        if (watch_ && --watch_->users == 0) delete watch_;
    }

    Watch* watch_ = nullptr;
};

// Base of everything a Ref can point at: scene objects, components, and any plain class that wants the same safety.
class Watched {
public:
    Watched() = default;
    Watched(const Watched&) noexcept {}  // a copy is an object of its own
    Watched& operator=(const Watched&) noexcept { return *this; }

protected:
    ~Watched() {
        if (line_.watch_) line_.watch_->alive = false;
    }

    // From here on every Ref reads as none, even if the memory is freed a little later.
    void EndWatch() {
        if (!line_.watch_) line_.watch_ = new Lifeline::Watch;  // for those that are made from now on
        line_.watch_->alive = false;
    }

private:
    friend class Lifeline;
    mutable Lifeline line_;
};

inline Lifeline::Lifeline(const Watched& object) {
    if (!object.line_.watch_) object.line_.watch_ = new Watch;
    watch_ = object.line_.watch_;
    Hold();
}

// A class whose objects are Watched, or an interface of such objects.
template <class T>
concept MaybeWatched = std::is_base_of_v<Watched, std::remove_cv_t<T>> ||
    (std::is_polymorphic_v<T> && !std::is_final_v<T>);

// The lifeline of an object known by any of its classes or interfaces. Throws if there is none.
template <class T>
Lifeline LifelineOf(T* object) {
    static_assert(MaybeWatched<T>, "derive this class from Watched, so that others can tell when an object is gone");
    const Watched* watched;
    if constexpr (std::is_base_of_v<Watched, std::remove_cv_t<T>>) {
        watched = object;
    } else {
        watched = dynamic_cast<const Watched*>(object);
    }
    if (!watched) throw std::logic_error("expected an object that is Watched");
    return Lifeline(*watched);
}

// A reference that reads as none once its object is destroyed. T may be an interface.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : line_(object ? LifelineOf(object) : Lifeline()), object_(object) {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return line_.Alive() ? object_ : nullptr; }
    explicit operator bool() const { return line_.Alive(); }
    T& operator*() const {
        if (!line_.Alive()) throw std::logic_error("used a Ref whose object is gone or was never set");
        return *object_;
    }
    T* operator->() const { return &**this; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    Lifeline line_;
    T* object_ = nullptr;
};

}  // namespace Engine
