#pragma once

#include "engine/AppState.h"
#include "engine/async/Waiter.h"

namespace Engine {

// Lists of those who wait for a point of the frame, in the order in which App::Step wakes them.
struct FrameWaiters : AppState<FrameWaiters> {
    WaiterList afterUpdates;
    WaiterList animators;
    WaiterList figures;
    WaiterList endOfFrame;

    // Coroutines without an owner, whatever they wait for.
    struct CoroutineList : ListNode {
    } unowned;
    void DestroyUnowned();
};

}  // namespace Engine
