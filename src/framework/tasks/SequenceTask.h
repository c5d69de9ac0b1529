#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

// Runs tasks one after the other. What one leaves of a step of time, the next one gets.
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
    std::shared_ptr<BWTask> current_;  // begun and not over yet
    std::size_t idx_ = 0;
};

// A new sequence of the two.
std::shared_ptr<SequenceTask> operator+(std::shared_ptr<BWTask> first, std::shared_ptr<BWTask> second);
// The same sequence, with one more.
std::shared_ptr<SequenceTask> operator+(std::shared_ptr<SequenceTask> sequence, std::shared_ptr<BWTask> next);

}  // namespace Brimwick
