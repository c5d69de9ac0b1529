/*
 * Checks that production log lines go to the log each time, but to the crash log only while the
 * crash reporter is on.
 */
#include "shell/Logging.h"

#include <gtest/gtest.h>

#include <string>

#include "support/CapturedLog.h"

namespace Qarn {
namespace {

TEST(Logging, CrashReportsGetTheProductionLogWhileTheyAreInUse) {
    Engine::CapturedLog log;
    std::string crashLog;
    Logging::SetCrashLog([&](std::string_view line) { crashLog += line; });

    Logging::ProductionLog("a");
    Logging::SetUseCrashReporter(true);
    Logging::ProductionLogFormat("[Quit] {0}", "b");
    Logging::SetUseCrashReporter(false);
    Logging::ProductionLogFormat("c");

    // The callback refers to a local string, so it is removed before that string goes.
    Logging::SetCrashLog(nullptr);
    EXPECT_EQ(log.Take(), "a\n[Quit] b\nc\n");
    EXPECT_EQ(crashLog, "[Quit] b");
}

}  // namespace
}  // namespace Qarn
