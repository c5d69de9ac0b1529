#pragma once

#include <memory>
#include <vector>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that runs several tasks at the same time, on its own scheduler, and is done when all of them have ended.
class ParallelTask final : public BWTask {
public:
    void AddTask(std::shared_ptr<BWTask> task) { tasks_.push_back(std::move(task)); }

protected:
    void DoStart() override;
    TickOutput DoUpdateTask(TickInput input) override;
    void DoEnd() override;
    void DoCancel() override;

private:
    std::vector<std::shared_ptr<BWTask>> tasks_;
    int running_ = 0;  // number of tasks that haven't ended yet
};

// Adds a task to the group and returns the group.
std::shared_ptr<ParallelTask> operator|(std::shared_ptr<ParallelTask> group, std::shared_ptr<BWTask> task);

}  // namespace Brimwick
