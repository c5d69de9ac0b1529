/*
 * Takes a task through its states and spreads loops over several threads. UpdateTask looks for a
 * cancellation first, runs DoStart before the first real update, and ends the task when its update
 * reports that it's done.
 */
#include "framework/tasks/BWTask.h"

#include <algorithm>
#include <exception>
#include <latch>
#include <thread>
#include <vector>

#include "framework/tasks/ThreadSchedulerPool.h"

namespace Brimwick {

int BWTask::NLogicalProcessors = static_cast<int>(std::thread::hardware_concurrency());

void BWTask::StartTask() { Scheduler::GetThreadLocalScheduler()->StartTask(shared_from_this()); }

void BWTask::End() {
    state_ = TaskState::Stopped;
    DoEnd();
}

void BWTask::InternalCancel() {
    DoCancel();
    DoEnd();
}

TickOutput BWTask::UpdateTask(TickInput input) {
    // Comes before the start, so a task that is cancelled before its first update ends without
    // DoStart.
    if (is_cancelled_) {
        InternalCancel();
        return TickOutput::Done();
    }
    if (state_ == TaskState::Stopped) return TickOutput::Done();
    if (state_ == TaskState::Started) {
        DoStart();
        state_ = TaskState::Working;
    }
    const TickOutput output = DoUpdateTask(input);
    if (output.IsDone()) End();
    return output;
}

void BWTask::ForEachIndex(std::size_t count, const std::function<void(std::size_t)>& action) {
    if (count == 0) return;
    constexpr int MaxChunks = 16;
    // The processor count can be 0 if it's unknown, so at least one chunk is allowed.
    const std::size_t maxChunks = std::clamp(NLogicalProcessors, 1, MaxChunks);
    const std::size_t chunkSize = (count + maxChunks - 1) / maxChunks;
    // Counted again because the chunk size was rounded up: 20 items in at most 16 chunks give size
    // 2, and so only 10 chunks.
    const std::size_t chunks = (count + chunkSize - 1) / chunkSize;
    // Each chunk writes only its own slot, so no lock is needed.
    std::vector<std::exception_ptr> errors(chunks);
    const auto run = [&](std::size_t chunk) {
        try {
            for (std::size_t i = chunk * chunkSize; i < std::min((chunk + 1) * chunkSize, count); ++i) action(i);
        } catch (...) {
            errors[chunk] = std::current_exception();
        }
    };

    std::latch othersDone(static_cast<std::ptrdiff_t>(chunks) - 1);
    for (std::size_t chunk = 0; chunk + 1 < chunks; ++chunk) {
        ThreadSchedulerPool::GetInstance().StartTask(std::make_shared<TaskCall>([&run, &othersDone, chunk] {
            run(chunk);
            othersDone.count_down();
        }));
    }
    // The calling thread does the last chunk itself. The others refer to local variables here, so
    // the wait below must come before the function returns or throws.
    run(chunks - 1);
    othersDone.wait();
    for (const std::exception_ptr& error : errors) {
        if (error) std::rethrow_exception(error);
    }
}

}  // namespace Brimwick
