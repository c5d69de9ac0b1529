#include "shell/Logging.h"

#include <gtest/gtest.h>

#include <string>

namespace Qarn {
namespace {

TEST(Logging, CrashReportsGetTheProductionLogWhileTheyAreInUse) {
    std::string log, crashLog;
    const auto writer = Engine::Log::SetWriter([&](Engine::LogLevel, std::string_view line) { log += line; });
    Logging::SetCrashLog([&](std::string_view line) { crashLog += line; });

    Logging::ProductionLog("a");
    Logging::SetUseCrashReporter(true);
    Logging::ProductionLogFormat("[Quit] {0}", "b");
    Logging::SetUseCrashReporter(false);
    Logging::ProductionLogFormat("c");

    Logging::SetCrashLog(nullptr);
    Engine::Log::SetWriter(writer);
    EXPECT_EQ(log, "a[Quit] bc");
    EXPECT_EQ(crashLog, "[Quit] b");
}

}  // namespace
}  // namespace Qarn
