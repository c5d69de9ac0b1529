#pragma once

#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Engine {

class WeakTarget;

// Tells whether an object still lives, also after it is gone. Main thread only, like all that it watches.
class WeakHandle {
public:
    WeakHandle() = default;
    explicit WeakHandle(const WeakTarget& object);
    WeakHandle(const WeakHandle& other) noexcept : block_(other.block_) { Hold(); }
    WeakHandle(WeakHandle&& other) noexcept : block_(std::exchange(other.block_, nullptr)) {}
    WeakHandle& operator=(WeakHandle other) noexcept {
        std::swap(block_, other.block_);
        return *this;
    }
    ~WeakHandle() { Release(); }

    bool Alive() const { return block_ && block_->alive; }
    // Whether there was an object at all, alive or not.
    bool Attached() const { return block_ != nullptr; }

private:
    friend class WeakTarget;
    struct ControlBlock {
        bool alive = true;
        int users = 1;
    };

    void Hold() const {
        if (block_) ++block_->users;
    }
    void Release() {
        if (block_ && --block_->users == 0) delete block_;
    }

    ControlBlock* block_ = nullptr;
};

// Base of everything a Ref can point at: scene objects, components, and any plain class that wants the same safety.
class WeakTarget {
public:
    WeakTarget() = default;
    WeakTarget(const WeakTarget&) noexcept {}  // a copy is an object of its own
    WeakTarget& operator=(const WeakTarget&) noexcept { return *this; }

protected:
    ~WeakTarget() {
        if (handle_.block_) handle_.block_->alive = false;
    }

    // From here on every Ref reads as none, even if the memory is freed a little later.
    void ExpireRefs() {
        if (!handle_.block_) handle_.block_ = new WeakHandle::ControlBlock;  // for those that are made from now on
        handle_.block_->alive = false;
    }

private:
    friend class WeakHandle;
    mutable WeakHandle handle_;
};

inline WeakHandle::WeakHandle(const WeakTarget& object) {
    if (!object.handle_.block_) object.handle_.block_ = new ControlBlock;
    block_ = object.handle_.block_;
    Hold();
}

// A class whose objects are WeakTarget, or an interface of such objects.
template <class T>
concept MaybeWeakTarget = std::is_base_of_v<WeakTarget, std::remove_cv_t<T>> ||
    (std::is_polymorphic_v<T> && !std::is_final_v<T>);

// The lifeline of an object known by any of its classes or interfaces. Throws if there is none.
template <class T>
WeakHandle WeakHandleOf(T* object) {
    static_assert(MaybeWeakTarget<T>,
                  "derive this class from WeakTarget, so that others can tell when an object is gone");
    const WeakTarget* target;
    if constexpr (std::is_base_of_v<WeakTarget, std::remove_cv_t<T>>) {
        target = object;
    } else {
        target = dynamic_cast<const WeakTarget*>(object);
    }
    if (!target) throw std::logic_error("expected an object that is WeakTarget");
    return WeakHandle(*target);
}

// A reference that reads as none once its object is destroyed. T may be an interface.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : handle_(object ? WeakHandleOf(object) : WeakHandle()), object_(object) {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return handle_.Alive() ? object_ : nullptr; }
    explicit operator bool() const { return handle_.Alive(); }
    T& operator*() const {
        if (!handle_.Alive()) throw std::logic_error("used a Ref whose object is gone or was never set");
        return *object_;
    }
    T* operator->() const { return &**this; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    WeakHandle handle_;
    T* object_ = nullptr;
};

}  // namespace Engine
