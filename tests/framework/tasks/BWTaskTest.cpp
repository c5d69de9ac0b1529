/*
 * Runs functions on worker threads and checks where and when their results arrive.
 * MaybeRunConcurrently returns a result that settles on the main thread during a later frame, so a
 * test has to step the app, directly or through Await. MaybeRunConcurrentlyOnList instead blocks
 * until the items are done and uses the calling thread as one of its workers.
 */
#include "framework/tasks/BWTask.h"

#include <gmock/gmock.h>

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/async/MainThread.h"
#include "engine/scene/SceneObject.h"
#include "framework/tasks/EngineMainScheduler.h"
#include "support/Await.h"

namespace Brimwick {
namespace {

TEST(MaybeRunConcurrently, RunsOnAWorkerAndSettlesOnTheMainThread) {
    Engine::App app;
    Engine::SceneObject::Create("Scheduler").Add<EngineMainScheduler>();
    const auto isMainThread = [] { return Engine::MainThread::IsCurrent(); };
    // The function itself must see a worker thread (work is false), and the continuation must see
    // the main thread.
    EXPECT_TRUE(Await(
        app, BWTask::MaybeRunConcurrently(isMainThread).Then([&](bool work) { return !work && isMainThread(); })));
    EXPECT_THAT([&] { Await(app, BWTask::MaybeRunConcurrently([] { throw std::runtime_error("worker failed"); })); },
                testing::ThrowsMessage<std::runtime_error>("worker failed"));
}

TEST(MaybeRunConcurrently, SettlesInTheFrameAfterTheWork) {
    Engine::App app;
    const auto result = BWTask::MaybeRunConcurrently([] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); });
    // Waits for the worker, so that a single step is enough to settle the result.
    Engine::Workers::Finish();
    app.Step(0);
    EXPECT_TRUE(result.IsSettled());
}

TEST(MaybeRunConcurrently, AnAppCanEndWhileWorkersRun) {
    // Declared outside the block because jobs still write to them while the app is being
    // destroyed.
    std::atomic<int> begun = 0, ended = 0;
    bool settled = false;
    {
        Engine::App app;
        const auto& scheduler = Engine::SceneObject::Create("Scheduler").Add<EngineMainScheduler>().Object();
        for (int i = 0; i < 10; ++i) {
            BWTask::MaybeRunConcurrently([&] {
                ++begun;
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
                ended += scheduler.Name() == "Scheduler";  // scene objects still exist
            }).Then([&] { settled = true; });
        }
        while (begun == 0) std::this_thread::yield();
    }
    // Ending the app waits for the jobs that have begun. No frame follows, so their continuations
    // do not run.
    EXPECT_EQ(ended, begun);
    EXPECT_FALSE(settled);
}

TEST(MaybeRunConcurrentlyOnList, SharesTheWorkWithTheCaller) {
    const int processors = BWTask::NLogicalProcessors;
    const auto mainThread = std::this_thread::get_id();
    struct Case {
        int processors;
        const char* visited;  // by the (c)aller or a (w)orker; after an error a thread skips its remaining items
    };
    // With 4 processors the ranges are 0-2, 3-5, 6-8 and 9, the last for the caller. Item 4
    // throws, so 5 is skipped, while 8 ends its range anyway. With 64 each item has its own range
    // and nothing is skipped.
    for (const Case& test : {Case{1, "ccccc-----"}, Case{4, "wwwww-wwwc"}, Case{64, "wwwwwwwwwc"}}) {
        BWTask::NLogicalProcessors = test.processors;
        std::string items(10, '-');
        const auto visit = [&](char& item) {
            item = std::this_thread::get_id() == mainThread ? 'c' : 'w';
            const auto index = &item - items.data();
            if (index == 4 || index == 8) throw std::runtime_error("item " + std::to_string(index));
        };
        // Items 4 and 8 can both throw; the error of the earlier one is reported.
        EXPECT_THAT([&] { BWTask::MaybeRunConcurrentlyOnList(items, visit); },
                    testing::ThrowsMessage<std::runtime_error>("item 4"));
        EXPECT_EQ(items, test.visited);
        items.clear();
        // An empty list returns without calling visit, which would throw or write to an item.
        BWTask::MaybeRunConcurrentlyOnList(items, visit);
    }
    // The number is shared by the whole program, so it is put back for other tests.
    BWTask::NLogicalProcessors = processors;
}

}  // namespace
}  // namespace Brimwick
