#include "framework/tasks/EngineMainScheduler.h"

#include "framework/tasks/ThreadSchedulerPool.h"

namespace Brimwick {

ENGINE_COMPONENT(EngineMainScheduler);

void EngineMainScheduler::OnRegister() { scheduler_ = Scheduler::CreateGlobalScheduler(); }

// Waits for the workers: when the app ends, what they use goes next.
void EngineMainScheduler::OnUnregister() { ThreadSchedulerPool::GetInstance().Join(); }

}  // namespace Brimwick
