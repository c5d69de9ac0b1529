/*
 * Wakes the waiters of a list in order, while the coroutines that it resumes may add or remove
 * others. Two markers on the stack bound each pass, and a shared position lets a coroutine that
 * ends put its waiters next in line.
 */
#include "engine/async/Waiter.h"

#include <utility>

#include "engine/async/FrameWaiters.h"
#include "engine/async/Routine.h"

namespace Engine {

namespace {

ListNode* position = nullptr;  // of the innermost WakeReady that is running, in its list

}  // namespace

void WaiterList::WakeReady() {
    Marker last;  // waiters that are added meanwhile come after it
    last.InsertBefore(end_);
    Marker here;  // stays valid when any waiter is removed
    here.InsertBefore(*end_.Next());
    ListNode* const outerPosition = std::exchange(position, &here);
    while (here.Next() != &last) {
        auto& waiter = static_cast<Waiter&>(*here.Next());
        // Moves on before waking, since Wake may destroy the waiter.
        here.InsertBefore(*waiter.Next());
        if (waiter.IsReady()) {
            waiter.Unlink();
            waiter.Wake();
        }
    }
    position = outerPosition;
}

void WaiterList::WakeAfterCoroutine() {
    if (IsEmpty()) return;
    // Inserting before the same node keeps the waiters' order. Unless the list is empty, a
    // WakeReady must be running, or position is null.
    ListNode& next = *position->Next();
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
bool CoroutineWaiter::FollowsRealTime() const { return run_ && run_->FollowsRealTime(); }

PendingCoroutine::PendingCoroutine(std::coroutine_handle<> coroutine) : coroutine_(coroutine) {
    InsertBefore(FrameWaiters::Instance().unowned);
}

void FrameWaiters::DestroyUnowned() {
    while (!unowned.IsUnlinked()) static_cast<PendingCoroutine*>(unowned.Next())->Destroy();
}

}  // namespace Engine
