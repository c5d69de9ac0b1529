#include "framework/tasks/Multithreading.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "engine/Await.h"
#include "engine/TemporaryFolder.h"
#include "engine/async/MainThread.h"
#include "engine/files/Log.h"

namespace Brimwick {
namespace {

TEST(Multithreading, TellsFilesThatCantBeReadFromThoseThatAreMissing) {
    const Engine::TemporaryFolder content;
    content.Write("configs/good.json", "7");
    content.Write("configs/bad.json", "seven");
    std::string log;
    const auto writer = Engine::Log::SetWriter([&](Engine::LogLevel, std::string_view line) { log += line; });
    {
        Engine::App app({.contentFolder = content.Path()});
        int sum = 0;
        const auto read = [&](const std::string& text) {
            if (Engine::MainThread::IsCurrent()) throw std::logic_error("on the main thread");
            if (text == "seven") throw std::runtime_error("no number");
            sum += std::stoi(text);
        };
        EXPECT_TRUE(Await(app, Multithreading::LoadTextAssetAndExec("configs/good", read)));
        EXPECT_TRUE(Await(app, Multithreading::Exec("cached", [&] { read("35"); })));
        EXPECT_EQ(sum, 42);
        EXPECT_EQ(log, "");

        EXPECT_FALSE(Await(app, Multithreading::LoadTextAssetAndExec("configs/bad", read)));
        EXPECT_EQ(std::exchange(log, ""), "Failed to read configs/bad: no number");
        EXPECT_FALSE(Await(app, Multithreading::Exec("cached", [&] { read("seven"); })));
        EXPECT_EQ(std::exchange(log, ""), "Failed to read cached: no number");

        EXPECT_THAT([&] { Await(app, Multithreading::LoadTextAssetAndExec("configs/none", read)); },
                    testing::ThrowsMessage<std::runtime_error>("Failed to load resources for path configs/none"));
    }
    Engine::Log::SetWriter(writer);
}

}  // namespace
}  // namespace Brimwick
