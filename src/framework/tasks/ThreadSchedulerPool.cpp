/*
 * Gives each task a thread of its own and reuses the thread afterwards. StartTask takes an idle
 * worker, or makes one, and the callback at the task's end puts it back. A worker is owned by
 * workers_ until Kill moves it to killed_, where it stays until Join destroys it. lock_ guards
 * these lists.
 */
#include "framework/tasks/ThreadSchedulerPool.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "framework/tasks/BWTask.h"

namespace Brimwick {

namespace {

bool Contains(const auto& list, const ThreadScheduler& worker) {
    return std::any_of(list.begin(), list.end(), [&](auto& other) { return &*other == &worker; });
}

}  // namespace

ThreadSchedulerPool& ThreadSchedulerPool::GetInstance() {
    static ThreadSchedulerPool pool;
    return pool;
}

void ThreadSchedulerPool::StartTask(std::shared_ptr<BWTask> task) {
    std::lock_guard guard(lock_);
    if (pool_.empty()) {
        const std::string name = "TheadScheduler " + std::to_string(n_created_++);
        pool_.push_back(workers_.emplace_back(std::make_unique<ThreadScheduler>(name)).get());
    }
    ThreadScheduler& worker = *pool_.back();
    pool_.pop_back();
    // lock_ is held here and isn't recursive, so the callback mustn't run inside this call.
    worker.GetScheduler()->StartTask(std::move(task), [this, &worker] { ReturnThreadSchedulerToPool(worker); });
}

void ThreadSchedulerPool::ReturnThreadSchedulerToPool(ThreadScheduler& worker) {
    std::lock_guard guard(lock_);
    if (Contains(killed_, worker)) worker.Kill();
    // A worker listed twice would get two tasks at once. A killed one has left workers_, so it
    // isn't reused.
    if (Contains(workers_, worker) && !Contains(pool_, worker)) pool_.push_back(&worker);
}

void ThreadSchedulerPool::Kill() {
    std::lock_guard guard(lock_);
    for (ThreadScheduler* idle : pool_) idle->Kill();
    pool_.clear();
    std::move(workers_.begin(), workers_.end(), std::back_inserter(killed_));
    workers_.clear();
}

void ThreadSchedulerPool::Join() {
    Kill();
    std::unique_lock guard(lock_);
    const Workers joined = std::exchange(killed_, {});
    guard.unlock();  // the threads still need the lock to return to the pool; their destructors wait for them
}

}  // namespace Brimwick
