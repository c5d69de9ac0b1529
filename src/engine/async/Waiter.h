#pragma once

#include <coroutine>

namespace Engine {

class RoutineRun;

// A node of a circular, doubly linked list, as a base class of the list's items. A node that is in no list links to
// itself. The destructor removes it from its list.
class ListNode {
public:
    ListNode() = default;
    ListNode(const ListNode&) = delete;
    ListNode& operator=(const ListNode&) = delete;

    void Unlink() {
        previous_->next_ = next_;
        next_->previous_ = previous_;
        previous_ = next_ = this;
    }
    void InsertBefore(ListNode& other) {
        Unlink();
        previous_ = other.previous_;
        next_ = &other;
        previous_->next_ = next_->previous_ = this;
    }
    ListNode* Next() const { return next_; }
    bool IsUnlinked() const { return next_ == this; }

protected:
    ~ListNode() { Unlink(); }

private:
    ListNode* previous_ = this;
    ListNode* next_ = this;
};

// Something that waits to be woken, usually a coroutine. The waiter lives in the coroutine's frame then.
class Waiter : public ListNode {
public:
    virtual void Wake() = 0;
    virtual bool IsReady() const { return true; }

protected:
    ~Waiter() = default;
};

// Waiters in the order in which they were added. While they are woken, waiters may be added and removed.
class WaiterList {
public:
    void Add(Waiter& waiter) { waiter.InsertBefore(end_); }
    bool IsEmpty() const { return end_.IsUnlinked(); }

    // Removes and wakes all that are ready. Waiters that are added meanwhile stay for the next call.
    void WakeReady();
    // For the end of a coroutine: moves all waiters to the WakeReady that resumed it, which wakes them next. So a long
    // chain of coroutines needs no deep call stack.
    void WakeAfterCoroutine();

private:
    struct Marker : ListNode {};
    Marker end_;  // the list's head and end
};

// Resumes a coroutine. One that is part of a routine is resumed through its RoutineRun, so that the routine can be
// stopped while it runs.
class CoroutineWaiter : public Waiter {
public:
    void Wake() override;

protected:
    template <class Coroutine>
    void SetCoroutine(std::coroutine_handle<Coroutine> coroutine) {
        coroutine_ = coroutine;
        if constexpr (requires { coroutine.promise().run; }) run_ = coroutine.promise().run;
    }
    // Whether the routine has been stopped. Then the coroutine must not resume.
    bool IsStopped() const;
    // Whether it is part of a routine that follows real time.
    bool FollowsRealTime() const;

private:
    std::coroutine_handle<> coroutine_;
    RoutineRun* run_ = nullptr;
};

// A coroutine without an owner. Those that still wait when the app ends are destroyed then.
class PendingCoroutine : public ListNode {
public:
    void Destroy() const { coroutine_.destroy(); }

protected:
    explicit PendingCoroutine(std::coroutine_handle<> coroutine);
    ~PendingCoroutine() = default;

private:
    std::coroutine_handle<> coroutine_;
};

}  // namespace Engine
