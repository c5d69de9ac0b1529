#include "localization/FormatUtils.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "localization/LocalizationManager.h"

namespace Qarn {
namespace {

TEST(FormatUtilsTest, DurationsHaveTheirTwoLargestUnits) {
    const Engine::App app{{.locale = "en"}};
    const struct {
        std::int64_t seconds;
        const char *text, *single;
    } cases[] = {
        {0, "0s", "0s"},         {45, "45s", "45s"},          {60, "1m", "1m"},
        {252, "4m 12s", "4m"},   {7240, "2h", "2h"},          {8999, "2h 29m", "2h"},
        {90'000, "1d 1h", "1d"}, {86'400 + 3599, "1d", "1d"}, {40 * 86'400, "40d", "40d"},
    };
    for (const auto& [seconds, text, single] : cases) {
        EXPECT_EQ(FormatUtils::FormatSeconds(seconds).text, text);
        EXPECT_EQ(FormatUtils::FormatSeconds(seconds, true).text, single);
    }
}

}  // namespace
}  // namespace Qarn
