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

thread_local std::shared_ptr<int> threadsLife;  // goes when the thread ends

template <class T>
void WaitUntilGone(const std::weak_ptr<T>& watched) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!watched.expired()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited ten seconds for nothing");
        std::this_thread::yield();
    }
}

// Stays on a thread until it is told how to leave.
struct Visitor : BWTask {
    TickOutput DoUpdateTask(TickInput) override {
        if (!std::exchange(arrived, true)) {
            char name[16];
            pthread_getname_np(pthread_self(), name, sizeof name);
            if (!threadsLife) threadsLife = std::make_shared<int>();
            thread = threadsLife;
            threadName.set_value(name);
        }
        if (fails) throw std::runtime_error("fell over");
        return isDone ? TickOutput::Done() : TickOutput::Continue();
    }

    bool arrived = false;
    std::promise<std::string> threadName;
    std::weak_ptr<int> thread;
    std::atomic<bool> isDone = false, fails = false;
};

class ThreadSchedulerPoolTest : public testing::Test {
protected:
    // Sends a visitor and tells on which thread it is.
    std::string Send(std::shared_ptr<Visitor>& visitor) {
        visitor = std::make_shared<Visitor>();
        pool->StartTask(visitor);
        return visitor->threadName.get_future().get();
    }
    // Returns when the thread is back in the pool: then nobody holds the task any more.
    void Fetch(std::shared_ptr<Visitor>& visitor) {
        const std::weak_ptr<Visitor> watched = std::exchange(visitor, nullptr);
        WaitUntilGone(watched);
    }

    std::unique_ptr<ThreadSchedulerPool> pool = std::make_unique<ThreadSchedulerPool>();
};

TEST_F(ThreadSchedulerPoolTest, ThreadsComeBackHoweverTheirTaskEnds) {
    std::shared_ptr<Visitor> a, b, c;
    for (void (*end)(Visitor&) :
         {+[](Visitor& visitor) { visitor.isDone = true; }, +[](Visitor& visitor) { visitor.fails = true; },
          +[](Visitor& visitor) { visitor.CancelTask(); }}) {
        EXPECT_EQ(Send(a), "headScheduler 0");
        EXPECT_EQ(Send(b), "headScheduler 1");
        end(*b);
        Fetch(b);
        end(*a);
        Fetch(a);
    }
    // Who came last goes first, and each thread is there once.
    EXPECT_EQ(Send(a), "headScheduler 0");
    EXPECT_EQ(Send(b), "headScheduler 1");
    EXPECT_EQ(Send(c), "headScheduler 2");
}

TEST_F(ThreadSchedulerPoolTest, KillsIdleThreadsAtOnceAndBusyOnesWhenTheyComeBack) {
    std::shared_ptr<Visitor> idle, busy, next;
    Send(idle);
    Send(busy);
    const auto idleThread = idle->thread, busyThread = busy->thread;
    idle->isDone = true;
    Fetch(idle);
    pool->Kill();
    WaitUntilGone(idleThread);
    EXPECT_EQ(Send(next), "headScheduler 2");
    EXPECT_FALSE(busyThread.expired());
    busy->isDone = true;
    WaitUntilGone(busyThread);
    EXPECT_EQ(busy->GetState(), TaskState::Stopped);
}

TEST_F(ThreadSchedulerPoolTest, EndsThoughATaskNeverDoes) {
    std::shared_ptr<Visitor> endless;
    Send(endless);
    pool = nullptr;
    EXPECT_TRUE(endless->thread.expired());
    EXPECT_EQ(endless->GetState(), TaskState::Working);
}

}  // namespace
}  // namespace Brimwick
