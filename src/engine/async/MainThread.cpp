#include "engine/async/MainThread.h"

#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Errors.h"

namespace Engine {

namespace {

std::thread::id mainThread = std::this_thread::get_id();
std::mutex lock;
std::vector<Job> posted;

std::vector<Job> TakePosted() {
    std::lock_guard guard(lock);
    return std::exchange(posted, {});
}

}  // namespace

void MainThread::Post(Job job) {
    std::lock_guard guard(lock);
    posted.push_back(std::move(job));
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

void MainThread::Reset() {
    mainThread = std::this_thread::get_id();
    TakePosted();
}

void MainThread::RunPosted() {
    for (Job& job : TakePosted()) Guarded(job);
}

}  // namespace Engine
