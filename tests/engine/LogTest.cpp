/*
 * Checks that a log writer may itself log or throw without breaking later messages.
 */
#include "engine/files/Log.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <vector>

namespace Engine {
namespace {

TEST(Log, SurvivesErrorsOfItsWriter) {
    std::vector<std::string> lines;
    const auto before = Log::SetWriter([&](LogLevel, std::string_view text) {
        // Goes to stderr instead of entering the writer again, which would never end. A message
        // whose writer throws, like "bad", lands there too.
        Log::Info("from the writer");
        if (text == "bad") throw std::runtime_error("can't write");
        lines.emplace_back(text);
    });
    testing::internal::CaptureStderr();
    Log::Info("good");
    Log::Warning("bad");
    Log::Info("good again");
    Log::SetWriter(before);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "info: from the writer\n"
              "info: from the writer\nwarning: bad\n"
              "info: from the writer\n");
    EXPECT_THAT(lines, testing::ElementsAre("good", "good again"));
}

}  // namespace
}  // namespace Engine
