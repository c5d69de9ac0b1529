/*
 * Checks the text helpers: parsing colours, formatting durations, fractions and coloured text, and
 * cutting rich text to a length without breaking its tags.
 */
#include <gmock/gmock.h>

#include "framework/ColorUtilityNoEngine.h"
#include "framework/FormatUtils.h"
#include "framework/RichTextConverter.h"
#include "support/CapturedLog.h"

namespace Brimwick {
namespace {

using Engine::Color;
using Engine::TimeSpan;

TEST(ColorUtilityNoEngine, ReadsShortAndLongColours) {
    // A missing alpha means opaque and short forms double their digits, so "f00" reads as FF0000.
    // Wrong lengths, other characters and spaces give no colour.
    for (const auto& [text, color] : std::initializer_list<std::pair<const char*, std::optional<Color>>>{
             {"#FF000080", Color{1, 0, 0, 128 * 0.003921569f}},
             {"00ff00", Color{0, 1, 0, 1}},
             {"f00", Color{1, 0, 0, 1}},
             {"#00F0", Color{0, 0, 1, 0}},
             {"#12345", {}},
             {"#GG0000", {}},
             {" f00", {}},
             {"#", {}},
             {"", {}},
         }) {
        EXPECT_EQ(ColorUtilityNoEngine::TryParseHtmlString(text), color) << text;
    }
}

TEST(FormatUtils, DurationsHaveTheirTwoLargestUnits) {
    struct Case {
        int days, hours, minutes, seconds;
        const char* text;
    };
    // The second unit is the one directly below the largest and is dropped when zero: 2 days and 7
    // minutes give "2d", not "2d 7m".
    for (const auto& [days, hours, minutes, seconds, text] : {
             Case{2, 5, 7, 0, "2d 5h"},
             {2, 0, 7, 0, "2d"},
             {0, 3, 0, 40, "3h"},
             {0, 0, 4, 0, "4m"},
             {0, 0, 4, 9, "4m 9s"},
             {0, 0, 0, 0, "0s"},
             {0, 0, -1, -5, "-5s"},
         }) {
        const TimeSpan span = TimeSpan::FromDays(days) + TimeSpan::FromHours(hours) + TimeSpan::FromMinutes(minutes) +
                              TimeSpan::FromSeconds(seconds);
        EXPECT_EQ(FormatUtils::DurationFormat(span, false, "d", "h", "m", "s"), text);
    }
    // 249 seconds are 4 * 60 + 9, and true puts a space before the units.
    EXPECT_EQ(FormatUtils::DurationFormat(TimeSpan::FromSeconds(249), true, "d", "h", "m", "s"), "4 m 9 s");
}

TEST(FormatUtils, SlashesAndColours) {
    EXPECT_EQ(FormatUtils::SlashFormat(3, 10, false), "3/10");
    EXPECT_EQ(FormatUtils::SlashFormat("3", 10, true), "3 / 10");
    // 0.5 * 255 is 127.5, which is rounded up to 128, or 80 in hex.
    EXPECT_EQ(FormatUtils::ColoredFormat({1, 0.5f, 0, 1}, 7), "<color=#FF8000FF>7</color>");
}

RichText::RichTextConverter Convert(const char* text) { return {text, RichText::ColorRichMatchPair()}; }

TEST(RichTextConverter, PutsTagsBackIntoTheBeginning) {
    // The first character takes two bytes in UTF-8 but counts as one position, so "bcd" spans 1 to
    // 4 with the end exclusive.
    const char* text = "\u00e9<color=#FF0000>bcd</color>e<color=#0F0>f</color>";
    const auto converter = Convert(text);
    EXPECT_EQ(converter.StringWORichText(), "\u00e9bcdef");
    EXPECT_EQ(converter.TrackerList().at(0).startPos, 1);
    EXPECT_EQ(converter.TrackerList().at(0).endPos, 4);

    EXPECT_EQ(converter.GetShorterString(0), "");
    // The cut falls inside the first colour, so its closing tag is added after "bc". The second
    // colour starts later and is left out.
    EXPECT_EQ(converter.GetShorterString(3), "\u00e9<color=#FF0000>bc</color>");
    EXPECT_EQ(converter.GetShorterString(4), "\u00e9<color=#FF0000>bcd</color>");
    EXPECT_EQ(converter.GetShorterString(6), text);
    EXPECT_THROW(converter.GetShorterString(7), std::out_of_range);
    EXPECT_THROW(converter.GetShorterString(-1), std::out_of_range);
}

TEST(RichTextConverter, LogsTagsThatItCantHandle) {
    Engine::CapturedLog log;
    // Two opening tags and one closing tag don't pair up, so the text is kept as it is, tags
    // included, and nothing is logged.
    const char* unpaired = "<color=#F00>a<color=#0F0>b</color>";
    EXPECT_EQ(Convert(unpaired).StringWORichText(), unpaired);
    Convert("<color=#F00>a</color> <color=#0F0>b</color>");
    EXPECT_EQ(log.Take(), "");
    // Without a character between them, the first colour ends where the second starts, which is
    // logged as an error. The space above avoids that.
    Convert("<color=#F00>a</color><color=#0F0>b</color>");
    EXPECT_EQ(log.Take(),
              "There has been an error processing this String. The End and Start Matches are interconnected.\n");
    // The numbers of opening and closing tags match here, but their order doesn't, and that throws
    // instead of being logged.
    EXPECT_THROW(Convert("</color>a<color=#F00>"), std::out_of_range);
}

}  // namespace
}  // namespace Brimwick
