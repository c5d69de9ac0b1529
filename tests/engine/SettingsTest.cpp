/*
 * Saves settings in one run of the app and reads them back in the next, or damages the file in
 * between. The settings live as long as an App and reach settings.xml in one of three ways: in a
 * later frame, at a pause or when the App ends. Tests of a restart or of the final write therefore
 * end the App in an inner block before they look at the result.
 */
#include "engine/files/Settings.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/base/Errors.h"
#include "engine/files/Log.h"
#include "support/Await.h"
#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::HasSubstr;

constexpr const char* File = "settings.xml";

TEST(Settings, AreSavedBetweenRuns) {
    const TemporaryFolder folder;
    // XML would change or refuse these if they were written as they stand: outer and double
    // spaces, markup, line ends and a control character that XML 1.0 can't express.
    const std::string texts[] = {"", " a  b ", "<&\"'>", "one\ntwo\r\n\tthree", "\x01", "Žluťoučký \U0001F409"};
    {
        App app({.playerFolder = folder.Path()});
        for (const std::string& text : texts) Settings::SetText("key of " + text, text);
        Settings::SetInt("least", INT32_MIN);
        Settings::SetInt("deleted", 1);
        // The pause writes a file that still holds "deleted", so the later deletion has to cause a
        // write of its own.
        app.SetPaused(true);
        Settings::Delete("deleted");
    }
    App app({.playerFolder = folder.Path()});
    for (const std::string& text : texts) EXPECT_EQ(Settings::GetText("key of " + text, "none"), text);
    EXPECT_EQ(Settings::GetInt("least"), INT32_MIN);
    // A number isn't converted to text: asking for the wrong kind gives the fallback.
    EXPECT_EQ(Settings::GetText("least", "another kind"), "another kind");
    EXPECT_FALSE(Settings::Has("deleted"));
}

TEST(Settings, RejectZeroBytes) {
    App app;
    // Without the length, the constructor would stop at the zero byte.
    const std::string zero("a\0b", 3);
    EXPECT_THROW(Settings::SetText("key", zero), std::invalid_argument);
    EXPECT_THROW(Settings::SetText(zero, "value"), std::invalid_argument);
    EXPECT_THROW(Settings::SetInt(zero, 1), std::invalid_argument);
}

TEST(Settings, AreWrittenWhileTheAppRuns) {
    const TemporaryFolder folder;
    App app({.playerFolder = folder.Path()});
    Settings::SetText("soon", "written by a frame");
    StepWhile(app, [&] { return folder.Read(File).find("written by a frame") == std::string::npos; });
    Settings::SetText("now", "written by the pause");
    app.SetPaused(true);
    EXPECT_THAT(folder.Read(File), HasSubstr("written by the pause"));
}

TEST(Settings, AFullDiskKeepsTheOldFile) {
    const TemporaryFolder folder;
    App app({.playerFolder = folder.Path()});
    Settings::SetText("key", "old");
    app.SetPaused(true);
    const std::string old = folder.Read(File);

    int errors = 0;
    const auto reporter = SetErrorReporter([&](std::exception_ptr) { ++errors; });
    Settings::SetText("key", "new");
    {
        const FullDisk disk;
        app.SetPaused(true);
    }
    SetErrorReporter(reporter);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(folder.Read(File), old);

    // No setting changes here: the failed write must leave the change pending so that the next
    // pause tries again.
    app.SetPaused(true);
    EXPECT_THAT(folder.Read(File), HasSubstr("new"));
}

TEST(Settings, ADamagedFileIsSetAside) {
    // An empty file, one cut off inside an attribute, a wrong outermost element and a byte that
    // isn't UTF-8.
    for (const char* damaged : {"", "<settings><int key=\"a\" val", "<other/>", "\xff noise"}) {
        SCOPED_TRACE(damaged);
        const TemporaryFolder folder;
        folder.Write(File, damaged);
        std::string log;
        const auto writer = Log::SetWriter([&](LogLevel, std::string_view text) { log += text; });
        {
            App app({.playerFolder = folder.Path()});
            EXPECT_FALSE(Settings::Has("a"));
            Settings::SetInt("b", 1);
        }
        Log::SetWriter(writer);
        EXPECT_THAT(log, HasSubstr("settings.damaged.xml"));
        EXPECT_TRUE(std::filesystem::exists(folder.Path() + "/settings.damaged.xml"));
        EXPECT_EQ(folder.Read("settings.damaged.xml"), damaged);
        EXPECT_THAT(folder.Read(File), HasSubstr("\"b\""));
    }
}

}  // namespace
}  // namespace Engine
