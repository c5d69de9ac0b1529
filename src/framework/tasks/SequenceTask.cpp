/*
 * Runs its tasks in order by updating the current one itself instead of queuing it on the
 * scheduler. When a task ends, the loop goes on to the next in the same update.
 */
#include "framework/tasks/SequenceTask.h"

#include <utility>

namespace Brimwick {

void SequenceTask::DoStart() {
    BWTask::DoStart();
    idx_ = 0;
}

TickOutput SequenceTask::DoUpdateTask(TickInput input) {
    float remaining = input.dt_;
    for (; idx_ < tasks_.size(); ++idx_) {
        if (!current_) {
            current_ = tasks_[idx_];
            current_->InternalSetScheduler(GetScheduler());
            // The started state makes the task's first UpdateTask call its DoStart.
            current_->InternalSetState(TaskState::Started);
        }
        const TickOutput output = current_->UpdateTask({remaining});
        // With a step of 0.5, a first task that is done after 0.2 leaves 0.3 for the second. If
        // that one uses everything, the sequence reports 0.5 as used.
        remaining = output.DidConsumeAll() ? 0 : remaining - output.GetUsedDtSlice();
        if (!output.IsDone()) return TickOutput::Continue(input.dt_ - remaining);
        if (idx_ + 1 < tasks_.size()) current_ = nullptr;
    }
    return TickOutput::Done(input.dt_ - remaining);
}

// The last task ends a second time with the sequence.
void SequenceTask::DoEnd() {
    if (const auto current = std::exchange(current_, nullptr)) current->InternalEnd();
    BWTask::DoEnd();
}

// A cancelled sequence raises only its ended signal, which follows.
void SequenceTask::DoCancel() {
    if (!current_) return;
    current_->CancelTask();
    // InternalCancel doesn't set the cancelled flag, hence the call before it. Clearing current_
    // keeps the DoEnd that follows from ending the task again.
    std::exchange(current_, nullptr)->InternalCancel();
}

std::shared_ptr<SequenceTask> operator+(std::shared_ptr<BWTask> first, std::shared_ptr<BWTask> second) {
    return std::make_shared<SequenceTask>() + std::move(first) + std::move(second);
}

std::shared_ptr<SequenceTask> operator+(std::shared_ptr<SequenceTask> sequence, std::shared_ptr<BWTask> next) {
    sequence->AddTask(std::move(next));
    return sequence;
}

}  // namespace Brimwick
