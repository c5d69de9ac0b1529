#include "engine/async/Waiter.h"

#include <utility>

#include "engine/async/FrameWaiters.h"
#include "engine/async/Routine.h"

namespace Engine {

namespace {

RingLink* position = nullptr;  // of the innermost WakeDue that is running

}  // namespace

void WaiterList::WakeDue() {
    Mark last;  // whoever comes while others are woken stands behind it
    last.InsertBefore(end_);
    Mark here;  // keeps our place, whoever leaves
    here.InsertBefore(*end_.Next());
    RingLink* const outerPosition = std::exchange(position, &here);
    while (here.Next() != &last) {
        auto& waiter = static_cast<Waiter&>(*here.Next());
        here.InsertBefore(*waiter.Next());
        if (waiter.IsDue()) {
            waiter.Leave();
            waiter.Wake();
        }
    }
    position = outerPosition;
}

void WaiterList::WakeAfterCoroutine() {
    if (IsEmpty()) return;
    RingLink& next = *position->Next();
    while (!IsEmpty()) end_.Next()->InsertBefore(next);
}

void CoroutineWaiter::Wake() {
    if (run_) {
        run_->Resume(coroutine_);
    } else {
        coroutine_.resume();
    }
}

bool CoroutineWaiter::IsStopped() const { return run_ && run_->IsStopped(); }

PendingCoroutine::PendingCoroutine(std::coroutine_handle<> coroutine) : coroutine_(coroutine) {
    InsertBefore(FrameWaiters::Instance().unowned);
}

void FrameWaiters::DestroyUnowned() {
    while (!unowned.IsUnlinked()) static_cast<PendingCoroutine*>(unowned.Next())->Destroy();
}

}  // namespace Engine
