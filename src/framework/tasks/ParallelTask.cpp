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

// Tasks that have ended already end a second time with the group, and cancelled ones again with their next update.
void ParallelTask::DoEnd() {
    for (auto& task : tasks_) task->End();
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
