#pragma once

#include <mutex>
#include <thread>
#include <vector>

#include "engine/AppState.h"
#include "engine/async/MainThread.h"

namespace Engine {

// What MainThread keeps while an app runs.
struct MainThread::State : AppState<MainThread::State> {
    void RunPosted();

    const std::thread::id thread = std::this_thread::get_id();
    std::mutex lock;
    std::vector<Job> posted;
};

}  // namespace Engine
