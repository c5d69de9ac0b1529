#pragma once

#include <memory>
#include <vector>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// Runs tasks side by side on its own scheduler, and is done when all of them are over.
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
    int wait_for_ = 0;  // tasks that aren't over yet
};

// The same group, with one more.
std::shared_ptr<ParallelTask> operator|(std::shared_ptr<ParallelTask> group, std::shared_ptr<BWTask> task);

}  // namespace Brimwick
