#pragma once

#include <memory>

#include "framework/SceneSingleton.h"
#include "framework/tasks/Scheduler.h"

namespace Brimwick {

// Component that updates the main thread's tasks once per frame. Their time follows the time scale.
class EngineMainScheduler final : public SceneSingleton<EngineMainScheduler> {
public:
    const std::shared_ptr<Brimwick::Scheduler>& Scheduler() const { return scheduler_; }

    void OnUpdate(float dt) override { scheduler_->RunTasks(dt); }

protected:
    void OnRegister() override;
    void OnUnregister() override;

private:
    std::shared_ptr<Brimwick::Scheduler> scheduler_;
};

}  // namespace Brimwick
