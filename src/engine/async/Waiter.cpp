#include "engine/async/Waiter.h"

#include "engine/async/Routine.h"

namespace Engine {

namespace {

struct PendingRing : RingLink {};

RingLink& Pending() {
    static PendingRing ring;
    return ring;
}

}  // namespace

void WaiterList::WakeDue() {
    Mark last;  // whoever comes while others are woken stands behind it
    last.EnterBefore(end_);
    Mark here;  // keeps our place, whoever leaves
    here.EnterBefore(*end_.Next());
    while (here.Next() != &last) {
        auto& waiter = static_cast<Waiter&>(*here.Next());
        here.EnterBefore(*waiter.Next());
        if (waiter.IsDue()) {
            waiter.Leave();
            waiter.Wake();
        }
    }
}

void CoroutineWaiter::Wake() {
    if (run_) {
        run_->Resume(coroutine_);
    } else {
        coroutine_.resume();
    }
}

PendingCoroutine::PendingCoroutine(std::coroutine_handle<> coroutine) : coroutine_(coroutine) {
    EnterBefore(Pending());
}

void PendingCoroutine::DestroyAll() {
    while (!Pending().IsAlone()) static_cast<PendingCoroutine*>(Pending().Next())->coroutine_.destroy();
}

}  // namespace Engine
