/*
 * Checks the text helpers at their edges: empty input, separators at the end, letters outside
 * ASCII and damaged UTF-8. TakeCharacter decodes from the front of a view and shortens it;
 * AppendCharacter is its counterpart for writing.
 */
#include "engine/base/Text.h"

#include <gmock/gmock.h>

namespace Engine {
namespace {

using testing::ElementsAre;

TEST(Text, TrimsSplitsAndJoins) {
    EXPECT_EQ(Trim("\r\n a b\t"), "a b");
    EXPECT_EQ(Trim(" \t"), "");
    // Three separators make four parts, and an empty text makes one empty part. WordsOf, in
    // contrast, drops empty parts.
    EXPECT_THAT(Split("a,,b,", ','), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Split("", ','), ElementsAre(""));
    EXPECT_THAT(WordsOf(" a  b "), ElementsAre("a", "b"));
    EXPECT_EQ(Join(Split("a,,b", ','), "; "), "a; ; b");
    // The search runs from left to right without overlaps: the first two letters become "b" and
    // the third stays.
    EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Replace("abc", "", "x"), "abc");
}

TEST(Text, ChangesCaseInAsciiOnly) {
    EXPECT_EQ(ToUpper("ice_Äß1"), "ICE_Äß1");
    EXPECT_EQ(ToLower("ICE_Äß1"), "ice_Äß1");
    EXPECT_TRUE(EqualIgnoringCase("HARD", "hard"));
    // These two differ by 0x20, just like the cases of a letter, so a comparison that ignores that
    // bit would call them equal.
    EXPECT_FALSE(EqualIgnoringCase("[", "{"));
    EXPECT_FALSE(EqualIgnoringCase("HARD", "HARDER"));
}

// Ends only because TakeCharacter removes at least one byte, even from damaged text.
std::u32string Characters(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += TakeCharacter(text);
    return characters;
}

TEST(Text, ReadsAndWritesUtf8) {
    // Mostly the borders between encoded lengths, such as U+7FF with two bytes and U+800 with
    // three.
    for (char32_t character :
         {U'\0', U'\x7F', U'\x80', U'\x7FF', U'\x800', U'\xFFFD', U'\xFFFF', U'\x10000', U'\x10FFFF'}) {
        std::string text;
        AppendCharacter(text, character);
        EXPECT_EQ(Characters(text), std::u32string(1, character)) << std::hex << std::uint32_t(character);
        EXPECT_TRUE(IsUtf8(text));
    }
    struct Case {
        const char* text;
        const char32_t* characters;
    };
    // Each unusable byte gives one U+FFFD, and reading resumes at the very next byte, so the "("
    // in the third case survives.
    for (auto [text, characters] : {
             Case{"a\x80z", U"a\xFFFDz"},                            // continuation byte without a start
             Case{"\xE2\x82", U"\xFFFD\xFFFD"},                      // incomplete
             Case{"\xC3(", U"\xFFFD("},                              // missing continuation byte
             Case{"\xC0\xAF", U"\xFFFD\xFFFD"},                      // overlong encoding
             Case{"\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD"},            // surrogate
             Case{"\xF4\x90\x80\x80", U"\xFFFD\xFFFD\xFFFD\xFFFD"},  // beyond the last character
             Case{"\xFF", U"\xFFFD"},
         }) {
        EXPECT_EQ(Characters(text), characters) << testing::PrintToString(text);
        EXPECT_FALSE(IsUtf8(text));
    }
}

TEST(Text, CountsUtf16Units) {
    const std::string_view text = "aé漢😀!";
    // 1 + 1 + 1 + 2 + 1, as the emoji takes a surrogate pair. A prefix of 4 units would split that
    // pair and so stops after 3.
    EXPECT_EQ(Utf16Length(text), 6u);
    for (auto [units, prefix] :
         {std::pair(0, ""), {2, "aé"}, {3, "aé漢"}, {4, "aé漢"}, {5, "aé漢😀"}, {99, "aé漢😀!"}}) {
        EXPECT_EQ(Utf16Prefix(text, units), prefix) << units;
    }
}

}  // namespace
}  // namespace Engine
