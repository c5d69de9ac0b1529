#pragma once

#include "engine/AppState.h"
#include "engine/async/Waiter.h"

namespace Engine {

// Everybody who waits for a moment of the frame, in the order in which they are woken.
struct FrameWaiters : AppState<FrameWaiters> {
    WaiterList afterUpdates;
    WaiterList animators;
    WaiterList figures;
    WaiterList endOfFrame;

    // Coroutines that nobody owns, whatever they wait for.
    struct Ring : RingLink {
    } unowned;
    void DestroyUnowned();
};

}  // namespace Engine
