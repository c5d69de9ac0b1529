/*
 * Checks how durations and numbers are turned into text for a language. The formatter takes the
 * language from the running App, so each test creates one before it formats, and the second test
 * creates a new one for each language.
 */
#include "localization/FormatUtils.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "localization/LocalizationManager.h"

namespace Qarn {
namespace {

// The second unit is the one right below the first, and it is dropped when it is 0: 7240 seconds
// are 2h 0m 40s and become "2h". Nothing is rounded up: 8999 seconds are 2h 29m 59s and become "2h
// 29m". With true as the second argument the first unit stands alone.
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

// French groups digits with a no-break space, and Spanish leaves numbers of four digits ungrouped.
TEST(FormatUtilsTest, NumbersAreWrittenAsInTheLanguage) {
    const struct {
        const char* language;
        std::string small, large, negative, decimals;
    } cases[] = {
        {"en", "1,250", "1,234,567", "-999", "1,250.5"},
        {"de", "1.250", "1.234.567", "-999", "1.250,5"},
        {"fr", "1\u00A0250", "1\u00A0234\u00A0567", "-999", "1\u00A0250,5"},
        {"es", "1250", "1.234.567", "-999", "1250,5"},
    };
    for (const auto& [language, small, large, negative, decimals] : cases) {
        SCOPED_TRACE(language);
        const Engine::App app{{.locale = language}};
        EXPECT_EQ(FormatUtils::FormatNumber(1250), small);
        EXPECT_EQ(FormatUtils::FormatNumber(1'234'567), large);
        EXPECT_EQ(FormatUtils::FormatNumber(-999), negative);
        EXPECT_EQ(FormatUtils::FormatNumber(1250.5), decimals);
        const auto& texts = LocalizationManager::Instance();
        EXPECT_EQ(texts.Translate("UI_GENERIC_LIST_POINT", {1250}).text, "• " + small);
        // An argument that is a string stays as it is, even if it consists of digits.
        EXPECT_EQ(texts.Translate("UI_GENERIC_LIST_POINT", {"1250"}).text, "• 1250") << "this may be a name";
        // 1250.46 is rounded to one decimal. The text after the number depends on the translation,
        // so the comparison covers just as many bytes as the number has.
        EXPECT_EQ(texts.Translate("UI_ATTRIBUTES_X_SECOND", {1250.46f}).text.substr(0, decimals.size()), decimals);
    }
}

}  // namespace
}  // namespace Qarn
