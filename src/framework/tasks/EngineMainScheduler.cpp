#include "framework/tasks/EngineMainScheduler.h"

#include "framework/tasks/ThreadSchedulerPool.h"

namespace Brimwick {

ENGINE_COMPONENT(EngineMainScheduler);

void EngineMainScheduler::OnRegister() { scheduler_ = Scheduler::CreateGlobalScheduler(); }

// Waits for the worker threads, because the end of the app destroys the data that they use.
void EngineMainScheduler::OnUnregister() { ThreadSchedulerPool::GetInstance().Join(); }

}  // namespace Brimwick
