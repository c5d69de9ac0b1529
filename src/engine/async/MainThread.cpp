#include "engine/async/MainThread.h"

#include "engine/async/MainThreadState.h"
#include "engine/base/Errors.h"

namespace Engine {

void MainThread::Post(Job job) {
    State& state = State::Instance();
    std::lock_guard guard(state.lock);
    state.posted.push_back(std::move(job));
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == State::Instance().thread; }

void MainThread::State::RunPosted() {
    std::vector<Job> due;
    {
        std::lock_guard guard(lock);
        due.swap(posted);
    }
    for (Job& job : due) Guarded(job);
}

}  // namespace Engine
