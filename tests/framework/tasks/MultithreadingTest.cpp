/*
 * Reads text on a worker thread and tells three outcomes apart. The awaited result is true on
 * success, and false when the reader throws, with the reason logged; a file that cannot be loaded
 * makes the wait itself throw.
 */
#include "framework/tasks/Multithreading.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "engine/async/MainThread.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Brimwick {
namespace {

TEST(Multithreading, DistinguishesFilesWithErrorsFromMissingFiles) {
    const Engine::TemporaryFolder content;
    content.Write("configs/good.json", "7");
    content.Write("configs/bad.json", "seven");
    Engine::CapturedLog log;
    Engine::App app({.contentFolder = content.Path()});
    int sum = 0;
    const auto read = [&](const std::string& text) {
        // Failing here would turn the result into false, so the true results below also prove that
        // the reader ran off the main thread.
        if (Engine::MainThread::IsCurrent()) throw std::logic_error("on the main thread");
        if (text == "seven") throw std::runtime_error("no number");
        sum += std::stoi(text);
    };
    // The path has no extension. Each call is awaited before the next, so sum needs no lock: 7 +
    // 35 = 42.
    EXPECT_TRUE(Await(app, Multithreading::LoadTextAssetAndExec("configs/good", read)));
    EXPECT_TRUE(Await(app, Multithreading::Exec("cached", [&] { read("35"); })));
    EXPECT_EQ(sum, 42);
    EXPECT_EQ(log.Take(), "");

    EXPECT_FALSE(Await(app, Multithreading::LoadTextAssetAndExec("configs/bad", read)));
    EXPECT_EQ(log.Take(), "Failed to read configs/bad: no number\n");
    // For Exec the first argument is a label that appears in the log message.
    EXPECT_FALSE(Await(app, Multithreading::Exec("cached", [&] { read("seven"); })));
    EXPECT_EQ(log.Take(), "Failed to read cached: no number\n");

    EXPECT_THAT([&] { Await(app, Multithreading::LoadTextAssetAndExec("configs/none", read)); },
                testing::ThrowsMessage<std::runtime_error>("Failed to load resources for path configs/none"));
}

}  // namespace
}  // namespace Brimwick
