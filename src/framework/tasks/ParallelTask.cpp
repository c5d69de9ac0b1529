#include "framework/tasks/ParallelTask.h"

#include <utility>

namespace Brimwick {

void ParallelTask::DoStart() {
    BWTask::DoStart();
    wait_for_ = static_cast<int>(tasks_.size());
    for (auto& task : tasks_) {
        // A cancelled group leaves before its tasks do, so they keep it.
        GetScheduler()->StartTask(task, [this, group = shared_from_this()] { --wait_for_; });
    }
}

TickOutput ParallelTask::DoUpdateTask(TickInput) {
    return wait_for_ > 0 ? TickOutput::Continue() : TickOutput::Done(0);
}

void ParallelTask::DoEnd() {
    for (auto& task : tasks_) {
        // Those that are still at work when somebody ends the group. Cancelled ones end by themselves.
        if (task->GetState() != TaskState::Stopped && !task->IsCancelled()) task->End();
    }
    BWTask::DoEnd();
}

void ParallelTask::DoCancel() {
    for (auto& task : tasks_) task->CancelTask();
    BWTask::DoCancel();
}

std::shared_ptr<ParallelTask> operator|(std::shared_ptr<ParallelTask> group, std::shared_ptr<BWTask> task) {
    group->AddTask(std::move(task));
    return group;
}

}  // namespace Brimwick
