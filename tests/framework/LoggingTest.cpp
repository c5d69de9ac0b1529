/*
 * Checks where log messages go: production messages to the log and, once one is set, to a crash
 * reporter, the others to the log of builds where DebugLog::Writes is true.
 */
#include "framework/Logging.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "support/CapturedLog.h"

namespace Brimwick {
namespace {

ENGINE_ENUM(Screen, int, LOBBY, BATTLE)

class LoggingTest : public testing::Test {
protected:
    // The crash log is shared state and its callback captures this fixture, so it must be unset
    // before crashLog is destroyed.
    ~LoggingTest() override { Logging::SetCrashLog(nullptr); }

    Engine::CapturedLog log;
    std::string crashLog;
};

TEST_F(LoggingTest, TheProductionLogReachesTheCrashReporter) {
    Logging::ProductionLog("start");
    Logging::SetCrashLog([this](std::string_view text) { crashLog += std::string(text) + "\n"; });
    Logging::ProductionLogFormat("[Transition] From: {0}, To: {1}", Screen::LOBBY, Screen::BATTLE);
    // There is no argument 1, so the format is logged unchanged instead of throwing.
    Logging::ProductionLogFormat("{1} of {0}", 5);
    EXPECT_EQ(crashLog, "[Transition] From: LOBBY, To: BATTLE\n{1} of {0}\n");
    EXPECT_EQ(log.Take(), "start\n" + crashLog);
}

TEST_F(LoggingTest, OnlyDebugBuildsWriteTheRest) {
    Engine::App app;
    Logging::LogFormat("{0} left", 3);
    Logging::LogError("no picture", Engine::SceneObject::Create("tower"));
    // An assertion that holds writes nothing.
    Logging::Assert(true, "fine");
    Logging::AssertFormat(false, "{0} is wrong", "this");
    EXPECT_EQ(log.Take(), Engine::DebugLog::Writes ? "3 left\n'tower': no picture\nthis is wrong\n" : "");
}

}  // namespace
}  // namespace Brimwick
