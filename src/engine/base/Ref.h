#pragma once

#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Engine {

class WeakTarget;

// A type-less weak reference: tells whether an object still exists. Main thread only, like all weak references.
class WeakHandle {
public:
    WeakHandle() = default;
    explicit WeakHandle(const WeakTarget& object);
    WeakHandle(const WeakHandle& other) noexcept : block_(other.block_) { AddUse(); }
    WeakHandle(WeakHandle&& other) noexcept : block_(std::exchange(other.block_, nullptr)) {}
    WeakHandle& operator=(WeakHandle other) noexcept {
        std::swap(block_, other.block_);
        return *this;
    }
    ~WeakHandle() { Release(); }

    // False for a destroyed object and if there never was one.
    bool IsAlive() const { return block_ && block_->alive; }
    // Whether this refers to an object at all, destroyed or not.
    bool HasTarget() const { return block_ != nullptr; }

private:
    friend class WeakTarget;
    struct ControlBlock {
        bool alive = true;
        int useCount = 1;
    };

    void AddUse() const {
        if (block_) ++block_->useCount;
    }
    void Release() {
        if (block_ && --block_->useCount == 0) delete block_;
    }

    ControlBlock* block_ = nullptr;
};

// Base class of all that a Ref can point to: scene objects, components, and any other class that wants weak references.
class WeakTarget {
public:
    WeakTarget() = default;
    WeakTarget(const WeakTarget&) noexcept {}  // references stay with the original
    WeakTarget& operator=(const WeakTarget&) noexcept { return *this; }

protected:
    ~WeakTarget() {
        if (handle_.block_) handle_.block_->alive = false;
    }

    // Makes every Ref to this object null from now on, although the object is deleted later.
    void ExpireRefs() {
        if (!handle_.block_) handle_.block_ = new WeakHandle::ControlBlock;  // for references that are taken later
        handle_.block_->alive = false;
    }

private:
    friend class WeakHandle;
    mutable WeakHandle handle_;
};

inline WeakHandle::WeakHandle(const WeakTarget& object) {
    if (!object.handle_.block_) object.handle_.block_ = new ControlBlock;
    block_ = object.handle_.block_;
    AddUse();
}

// A class derived from WeakTarget, or an interface that such a class may implement.
template <class T>
concept MaybeWeakTarget =
    std::is_base_of_v<WeakTarget, std::remove_cv_t<T>> || (std::is_polymorphic_v<T> && !std::is_final_v<T>);

// A weak handle to an object that is known by any of its classes or interfaces. Throws std::logic_error if the object
// isn't a WeakTarget.
template <class T>
WeakHandle WeakHandleOf(T* object) {
    static_assert(MaybeWeakTarget<T>,
                  "derive this class from WeakTarget, so that others can tell whether an object still exists");
    const WeakTarget* target;
    if constexpr (std::is_base_of_v<WeakTarget, std::remove_cv_t<T>>) {
        target = object;
    } else {
        target = dynamic_cast<const WeakTarget*>(object);
    }
    if (!target) throw std::logic_error("expected an object of a class that is derived from WeakTarget");
    return WeakHandle(*target);
}

// A weak reference: a pointer that becomes null when its object is destroyed. T may be an interface.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : handle_(object ? WeakHandleOf(object) : WeakHandle()), object_(object) {}
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return handle_.IsAlive() ? object_ : nullptr; }
    explicit operator bool() const { return handle_.IsAlive(); }
    T& operator*() const {
        if (!handle_.IsAlive()) throw std::logic_error("used a Ref whose object was destroyed or never set");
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
