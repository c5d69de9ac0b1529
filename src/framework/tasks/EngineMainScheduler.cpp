#include "framework/tasks/EngineMainScheduler.h"

#include "engine/App.h"
#include "framework/tasks/ThreadSchedulerPool.h"

namespace Brimwick {

ENGINE_COMPONENT(EngineMainScheduler);

void EngineMainScheduler::OnRegister() {
    scheduler_ = Scheduler::CreateGlobalScheduler();
    Engine::App::AtEnd([] { ThreadSchedulerPool::GetInstance().Join(); });
}

void EngineMainScheduler::OnUnregister() { ThreadSchedulerPool::GetInstance().Kill(); }

}  // namespace Brimwick
