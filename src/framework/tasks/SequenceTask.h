#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that runs other tasks one after the other. If one ends early in a time step, the next one gets the rest of it.
class SequenceTask final : public BWTask {
public:
    void AddTask(std::shared_ptr<BWTask> task) { tasks_.push_back(std::move(task)); }

protected:
    void DoStart() override;
    TickOutput DoUpdateTask(TickInput input) override;
    void DoEnd() override;
    void DoCancel() override;

private:
    std::vector<std::shared_ptr<BWTask>> tasks_;
    std::shared_ptr<BWTask> current_;  // the running task, or the last one
    std::size_t idx_ = 0;
};

// Returns a new sequence of the two tasks.
std::shared_ptr<SequenceTask> operator+(std::shared_ptr<BWTask> first, std::shared_ptr<BWTask> second);
// Adds a task to the sequence and returns the sequence.
std::shared_ptr<SequenceTask> operator+(std::shared_ptr<SequenceTask> sequence, std::shared_ptr<BWTask> next);

}  // namespace Brimwick
