#include "framework/tasks/ParallelTask.h"

#include <utility>

namespace Brimwick {

void ParallelTask::DoStart() {
    BWTask::DoStart();
    running_ = static_cast<int>(tasks_.size());
    for (auto& task : tasks_) {
        // The callback keeps this task alive, because a cancelled group ends before its tasks.
        GetScheduler()->StartTask(task, [this, self = shared_from_this()] { --running_; });
    }
}

TickOutput ParallelTask::DoUpdateTask(TickInput) { return running_ > 0 ? TickOutput::Continue() : TickOutput::Done(0); }

void ParallelTask::DoEnd() {
    for (auto& task : tasks_) {
        // Ends the tasks that are still running, except for cancelled ones, which end with their next update.
        if (task->GetState() != TaskState::Stopped && !task->IsCancelled()) task->End();
    }
    BWTask::DoEnd();
}

void ParallelTask::DoCancel() {
    for (auto& task : tasks_) task->CancelTask();
    BWTask::DoCancel();
}

std::shared_ptr<ParallelTask> operator|(std::shared_ptr<ParallelTask> self, std::shared_ptr<BWTask> task) {
    self->AddTask(std::move(task));
    return self;
}

}  // namespace Brimwick
