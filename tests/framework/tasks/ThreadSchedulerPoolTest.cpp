#include "framework/tasks/ThreadSchedulerPool.h"

#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <chrono>
#include <future>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>

#include "framework/tasks/BWTask.h"

namespace Brimwick {
namespace {

thread_local std::shared_ptr<int> threadLifetime;  // destroyed when the thread ends

template <class T>
void WaitUntilExpired(const std::weak_ptr<T>& pointer) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!pointer.expired()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited ten seconds for nothing");
        std::this_thread::yield();
    }
}

// A task that runs until a test sets how it ends.
struct TestTask : BWTask {
    TickOutput DoUpdateTask(TickInput) override {
        if (!std::exchange(isRunning, true)) {
            char name[16];
            pthread_getname_np(pthread_self(), name, sizeof name);
            if (!threadLifetime) threadLifetime = std::make_shared<int>();
            thread = threadLifetime;
            threadName.set_value(name);
        }
        if (fails) throw std::runtime_error("failed");
        return isDone ? TickOutput::Done() : TickOutput::Continue();
    }

    bool isRunning = false;
    std::promise<std::string> threadName;
    std::weak_ptr<int> thread;
    std::atomic<bool> isDone = false, fails = false;
};

class ThreadSchedulerPoolTest : public testing::Test {
protected:
    // Starts a new task and returns the name of its thread.
    std::string Start(std::shared_ptr<TestTask>& task) {
        task = std::make_shared<TestTask>();
        pool->StartTask(task);
        return task->threadName.get_future().get();
    }
    // Waits until the thread is back in the pool: then no pointer to the task is left.
    void WaitForReturn(std::shared_ptr<TestTask>& task) {
        const std::weak_ptr<TestTask> pointer = std::exchange(task, nullptr);
        WaitUntilExpired(pointer);
    }

    std::unique_ptr<ThreadSchedulerPool> pool = std::make_unique<ThreadSchedulerPool>();
};

TEST_F(ThreadSchedulerPoolTest, ThreadsReturnHoweverTheirTaskEnds) {
    std::shared_ptr<TestTask> a, b, c;
    for (void (*end)(TestTask&) :
         {+[](TestTask& task) { task.isDone = true; }, +[](TestTask& task) { task.fails = true; },
          +[](TestTask& task) { task.CancelTask(); }}) {
        EXPECT_EQ(Start(a), "headScheduler 0");
        EXPECT_EQ(Start(b), "headScheduler 1");
        end(*b);
        WaitForReturn(b);
        end(*a);
        WaitForReturn(a);
    }
    // The thread that was returned last is used first, and each thread is in the pool only once.
    EXPECT_EQ(Start(a), "headScheduler 0");
    EXPECT_EQ(Start(b), "headScheduler 1");
    EXPECT_EQ(Start(c), "headScheduler 2");
}

TEST_F(ThreadSchedulerPoolTest, KillsIdleThreadsAtOnceAndBusyOnesWhenTheyReturn) {
    std::shared_ptr<TestTask> idle, busy, next;
    Start(idle);
    Start(busy);
    const auto idleThread = idle->thread, busyThread = busy->thread;
    idle->isDone = true;
    WaitForReturn(idle);
    pool->Kill();
    WaitUntilExpired(idleThread);
    EXPECT_EQ(Start(next), "headScheduler 2");
    EXPECT_FALSE(busyThread.expired());
    busy->isDone = true;
    WaitUntilExpired(busyThread);
    EXPECT_EQ(busy->GetState(), TaskState::Stopped);
}

TEST_F(ThreadSchedulerPoolTest, EndsWhileATaskIsRunning) {
    std::shared_ptr<TestTask> endless;
    Start(endless);
    pool = nullptr;
    EXPECT_TRUE(endless->thread.expired());
    EXPECT_EQ(endless->GetState(), TaskState::Working);
}

}  // namespace
}  // namespace Brimwick
