/*
 * Drives schedulers by hand and reads the order of events from a log. Each LoggingTask writes its
 * start, updates, cancellation and end to one shared string, which TakeLog empties, so an
 * expectation covers just the passes since the one before. Starting a task queues it; it runs in
 * RunTasks.
 */
#include "framework/tasks/Scheduler.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <string>

#include "engine/base/Errors.h"
#include "framework/tasks/BWTask.h"

namespace Brimwick {
namespace {

// Shared by the tasks of this file, so a test that leaves text behind would disturb the next.
std::string log;
std::string TakeLog() { return std::exchange(log, {}); }

// A task that logs what happens to it, and is done after some updates.
struct LoggingTask : BWTask {
    LoggingTask(
        std::string name, int updates, std::function<void()> act = [] {})
        : name(std::move(name)), updatesLeft(updates), act(std::move(act)) {
        // The handlers keep a pointer to this task, so it must not be copied or moved.
        signal_started_.Add([this](BWTask&) { Log("start"); });
        signal_ended_.Add([this](BWTask&) { Log("end"); });
        signal_canceled_.Add([this](BWTask&) { Log("cancel"); });
    }
    TickOutput DoUpdateTask(TickInput) override {
        // Logged before act, so an update that throws is still visible.
        Log("update");
        act();
        return --updatesLeft > 0 ? TickOutput::Continue() : TickOutput::Done();
    }
    void Log(const char* what) { log += name + "." + what + " "; }

    std::string name;
    int updatesLeft;
    std::function<void()> act;
};

TEST(Scheduler, UpdatesEachTaskOncePerPassInTheirOrder) {
    const auto scheduler = Scheduler::CreateGlobalScheduler();
    auto cancelled = std::make_shared<LoggingTask>("cancelled", 2);
    for (auto& task :
         {std::make_shared<LoggingTask>("short", 1),
          std::make_shared<LoggingTask>("broken", 2, [] { throw std::runtime_error("no luck"); }),
          std::make_shared<LoggingTask>("long", 2, [] { std::make_shared<LoggingTask>("late", 1)->StartTask(); }),
          cancelled}) {
        scheduler->StartTask(task);
    }
    // Cancelling clears the caller's pointer at once, but the signals wait for the next pass. The
    // task then gets cancel and end without start or update.
    BWTask::CancelAndReset(cancelled);
    EXPECT_EQ(cancelled, nullptr);
    EXPECT_EQ(TakeLog(), "");

    scheduler->RunTasks(1);
    // The broken task is dropped after its exception without an end, and the tasks behind it still
    // run. The task started by long waits for the next pass.
    EXPECT_EQ(TakeLog(),
              "short.start short.update short.end broken.start broken.update long.start long.update "
              "cancelled.cancel cancelled.end ");
    scheduler->RunTasks(1);
    // The second update of long starts another late task, which is why one more runs in the third
    // pass.
    EXPECT_EQ(TakeLog(), "long.update long.end late.start late.update late.end ");
    scheduler->RunTasks(1);
    EXPECT_EQ(TakeLog(), "late.start late.update late.end ");
    scheduler->RunTasks(1);
    EXPECT_EQ(TakeLog(), "");
}

TEST(Scheduler, ReportsWhatATaskThrows) {
    std::string reported;
    // The reporter refers to a local string, so the old one is put back before the string goes
    // away.
    const auto before =
        Engine::SetErrorReporter([&](std::exception_ptr error) { reported += Engine::MessageOf(error); });
    const auto scheduler = std::make_shared<Scheduler>();
    scheduler->StartTask(std::make_shared<TaskCall>([] { throw std::runtime_error("no luck"); }));
    scheduler->RunTasks(0);
    Engine::SetErrorReporter(before);
    EXPECT_EQ(reported, "Task Brimwick::TaskCall threw exception no luck");
}

TEST(Scheduler, TasksStartOnTheCurrentScheduler) {
    const auto task = std::make_shared<LoggingTask>("task", 1);
    auto first = Scheduler::CreateGlobalScheduler();
    const auto second = std::make_shared<Scheduler>();
    // During a pass the scheduler that runs it is the current one.
    second->StartTask(std::make_shared<TaskCall>([&] { task->StartTask(); }));
    second->RunTasks(0);
    EXPECT_EQ(task->GetScheduler(), second);
    // Outside a pass the global scheduler is the current one again.
    task->StartTask();
    EXPECT_EQ(task->GetScheduler(), first);
    // Nothing else keeps the global scheduler alive, so from here on no scheduler is current and
    // starting a task throws.
    first = nullptr;
    EXPECT_THROW(task->StartTask(), std::logic_error);
}

}  // namespace
}  // namespace Brimwick
