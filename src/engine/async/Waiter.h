#pragma once

#include <coroutine>

namespace Engine {

class RoutineRun;

// A link in a ring. Leaves the ring by itself when it is destroyed.
class RingLink {
public:
    RingLink() = default;
    RingLink(const RingLink&) = delete;
    RingLink& operator=(const RingLink&) = delete;

    void Leave() {
        previous_->next_ = next_;
        next_->previous_ = previous_;
        previous_ = next_ = this;
    }
    void InsertBefore(RingLink& other) {
        Leave();
        previous_ = other.previous_;
        next_ = &other;
        previous_->next_ = next_->previous_ = this;
    }
    RingLink* Next() const { return next_; }
    bool IsUnlinked() const { return next_ == this; }

protected:
    ~RingLink() { Leave(); }

private:
    RingLink* previous_ = this;
    RingLink* next_ = this;
};

// Somebody who waits to be woken: usually a coroutine, in whose frame the waiter lives.
class Waiter : public RingLink {
public:
    virtual void Wake() = 0;
    virtual bool IsDue() const { return true; }

protected:
    ~Waiter() = default;
};

// Waiters in the order in which they came. While they are woken, any of them may go and others may come.
class WaiterList {
public:
    void Add(Waiter& waiter) { waiter.InsertBefore(end_); }
    bool IsEmpty() const { return end_.IsUnlinked(); }

    // Wakes those that are due and were here when the call began; the others stay.
    void WakeDue();
    // For a coroutine that ends: hands them to the WakeDue that resumed it, which wakes them next. So a chain of any
    // length needs no more stack than one link.
    void WakeAfterCoroutine();

private:
    struct Mark : RingLink {};
    Mark end_;
};

// Resumes a coroutine. One that is part of a routine is resumed through it, so that the routine can be stopped
// meanwhile.
class CoroutineWaiter : public Waiter {
public:
    void Wake() override;

protected:
    template <class Coroutine>
    void Hold(std::coroutine_handle<Coroutine> coroutine) {
        coroutine_ = coroutine;
        if constexpr (requires { coroutine.promise().run; }) run_ = coroutine.promise().run;
    }
    bool IsStopped() const;  // the routine, which may wait but not go on then

private:
    std::coroutine_handle<> coroutine_;
    RoutineRun* run_ = nullptr;
};

// A coroutine that nobody owns. Those still waiting when the app ends are destroyed then.
class PendingCoroutine : public RingLink {
public:
    void Destroy() const { coroutine_.destroy(); }

protected:
    explicit PendingCoroutine(std::coroutine_handle<> coroutine);
    ~PendingCoroutine() = default;

private:
    std::coroutine_handle<> coroutine_;
};

}  // namespace Engine
