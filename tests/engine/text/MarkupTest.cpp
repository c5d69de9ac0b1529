/*
 * Tests how tags become styles of single letters. Shown writes a StyledText back as a string with
 * its style changes in brackets, so that the cases compare plain strings; a second test checks the
 * byte offsets that lead from UTF-16 units back to the source.
 */
#include "engine/text/Markup.h"

#include <gmock/gmock.h>

#include "engine/base/Text.h"

namespace Engine {
namespace {

// The text without tags, with the style of each part in brackets before it: "a[bold]b[]c".
std::string Shown(const StyledText& text) {
    std::string shown, last;
    for (std::size_t i = 0; i < text.units.size(); ++i) {
        const LetterStyle& style = text.styles[i];
        std::string now = style.color ? ToText(*style.color) : "";
        if (style.scale != 1) now += "x" + std::to_string(style.scale).substr(0, 4);
        if (style.bold) now += "bold";
        // A bracket appears where the style differs from the previous unit's, and an empty one
        // marks the return to the plain style.
        if (now != last) shown += "[" + now + "]";
        last = now;
        AppendCharacter(shown, text.units[i]);
    }
    return shown;
}

TEST(MarkupTest, ReadsTagsAndLeavesTheRestAlone) {
    const struct {
        const char *text, *shown;
    } cases[] = {
        {"", ""},
        {"a<b>b</b>c", "a[bold]b[]c"},
        {"<color=#FF8800>a</color><color=#ff880080>b</color>", "[#FF8800FF]a[#FF880080]b"},
        {"<size=150%>a<size=50%>b</size>c</size>d", "[x1.50]a[x0.50]b[x1.50]c[]d"},
        {"<b>a<color=#FFFFFF>b</b>c</color>d", "[bold]a[#FFFFFFFFbold]b[#FFFFFFFF]c[]d"},
        {"a<br>b\nc", "a\nb\nc"},
        {"1 < 2 > 1, <3", "1 < 2 > 1, <3"},
        {"<b>a", "<b>a"},
        {"a</b><b>c</b>", "a</b>[bold]c"},
        {"<i>a</i><b >b</b >", "<i>a</i><b >b</b >"},
        {"<color=red>a</color><size=0%>b</size><size=40>c</size><b=1>d</b>",
         "<color=red>a</color><size=0%>b</size><size=40>c</size><b=1>d</b>"},
        {"</color>a<color=#FF8800> </color>b<color=#000000>c", "[#FF8800FF]a[] [#000000FF]b[]c"},
        {"<<b>a</b>>", "<[bold]a[]>"},
        {"a\tb\r\nc\x01", "a    b\nc"},
    };
    // Tags without a partner and invalid ones stay visible. An inner size replaces the outer one,
    // so 50% inside 150% gives 0.50. A closing colour tag also pairs with an opening one that
    // follows it.
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(ReadMarkup(text)), shown) << text;
    EXPECT_EQ(Shown(ReadPlain("<b>a</b><br>")), "<b>a</b><br>");
    EXPECT_EQ(Shown(ReadMarkup("<b>by " + EscapeMarkup("<b>Bob</b><br><color=#FF0000>") + "</b>")),
              "[bold]by <b>Bob</b><br><color=#FF0000>");
}

TEST(MarkupTest, MapsUnitsToTheOriginalText) {
    const StyledText text = ReadMarkup("ä<b>\xF0\x9F\x98\x80</b><br>\xFFx");
    EXPECT_EQ(text.units, u"ä\xD83D\xDE00\n\xFFFDx");
    // The emoji takes four bytes but two units, so 5 appears twice; the line break has the offset
    // of its tag, 13; and the last entry, 19, is the length of the source.
    EXPECT_THAT(text.offsets, testing::ElementsAre(0, 5, 5, 13, 17, 18, 19));
}

}  // namespace
}  // namespace Engine
