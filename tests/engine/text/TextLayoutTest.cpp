/*
 * Tests the path from marked-up text through shaping to placed lines. LayOut reads the markup,
 * shapes it with a font and builds a TextLayout; helpers then turn the result into strings, such
 * as the source text of the lines or the characters from left to right, so that tables of cases
 * stay readable. Many widths come from measuring sample strings, which keeps font metrics out of
 * the expectations. Text offsets are bytes in the source string, and y decreases from 0 at the
 * top.
 */
#include "engine/text/TextLayout.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "engine/App.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"

namespace Engine {
namespace {

using testing::ElementsAreArray;

class TextLayoutTest : public testing::Test {
protected:
    static TextLayout LayOut(const char* font, std::string_view text, TextFormat format = {.wraps = false}) {
        return {std::make_shared<const ShapedText>(Shape(ReadMarkup(text), *Assets::Require<Font>(font))), format};
    }
    // The width applies to the default font size of 40, which is why tests that need another size
    // divide by 40.
    static float WidthOf(const char* font, std::string_view text) { return LayOut(font, text).Size().x; }

    App app_;
};

std::vector<std::string> LinesOf(const TextLayout& layout, std::string_view text) {
    std::vector<std::string> lines;
    // A line's range includes its trailing blanks but not the line break. The slices equal the
    // visible text as long as it has no tags.
    for (const auto& line : layout.Lines())
        lines.emplace_back(text.substr(line.textOffset, line.endTextOffset - line.textOffset));
    return lines;
}

TEST_F(TextLayoutTest, BreaksLinesAsReadersExpect) {
    const struct {
        const char *font, *text, *asWideAs;
        std::vector<std::string> lines;
    } cases[] = {
        {"latin en", "", "a", {""}},
        {"latin en", "one two", "one two", {"one two"}},
        {"latin en", "one two  three", "one two", {"one two  ", "three"}},
        {"latin en", "one\n\ntwo three\n", "one two", {"one", "", "two ", "three", ""}},
        {"latin en", "well-known 3/10", "well-known", {"well-known ", "3/10"}},
        {"latin en", "abcdefg i", "abc", {"abc", "def", "g i"}},
        {"latin en", "ab", "", {"a", "b"}},
        {"latin vi", "a\u0323\u0302a\u0323\u0302", "", {"a\u0323\u0302", "a\u0323\u0302"}},
        {"chinese zh-Hans", "升级防御塔，保卫王国", "升级防御塔", {"升级防御", "塔，保卫王", "国"}},
        {"japanese ja", "塔を強化して王国を守ろう", "塔を強化して王", {"塔を強化して", "王国を守ろう"}},
        {"korean ko", "탑을 강화해 지키세요", "탑을 강화", {"탑을 ", "강화해 ", "지키세요"}},
        {"thai th", "อัปเกรดหอคอยเพื่อปกป้อง", "อัปเกรดหอคอยเพื่", {"อัปเกรดหอคอย", "เพื่อปกป้อง"}},
        {"arabic ar", "عزز البرج ودافع", "عزز البرج", {"عزز البرج ", "ودافع"}},
    };
    for (const auto& [font, text, asWideAs, lines] : cases) {
        const float roundingError = 0.001f;
        // The width is 0.001 smaller than the sample, which must fit nevertheless: a rounding
        // error may not push a word onto the next line.
        const TextLayout layout = LayOut(font, text, {.width = WidthOf(font, asWideAs) - roundingError});
        // Blanks at the end of a line don't count towards its width. Even without any room a line
        // takes one character, together with its accents. The Chinese comma may not begin a line,
        // so the character before it moves down with it, although five would fit.
        EXPECT_THAT(LinesOf(layout, text), ElementsAreArray(lines)) << text;
    }
}

TEST_F(TextLayoutTest, BalancesLinesWithoutBreakingWords) {
    const struct {
        const char *text, *asWideAs;
        std::vector<std::string> lines;
    } cases[] = {
        {"a parcel from people who play", "a parcel from people who", {"a parcel from ", "people who play"}},
        {"a parcel\nfor you alone", "for you a", {"a parcel", "for you ", "alone"}},
        {"abcdefgh ij", "abcdefgh i", {"abcdefgh ", "ij"}},
        {"abcdefgh ij", "abcdef", {"abcdef", "gh ij"}},
    };
    for (const auto& [text, asWideAs, lines] : cases) {
        const TextLayout layout =
            LayOut("latin en", text, {.width = WidthOf("latin en", asWideAs), .balanced = true, .side = 1});
        // Filling the first line would leave "play" alone on the second; balancing evens the two
        // out. In the last case the word is wider than a whole line and has to be split after all.
        EXPECT_THAT(LinesOf(layout, text), ElementsAreArray(lines)) << text;
        // With side 1 the lines end at the right border, and trailing blanks don't push the
        // letters away from it.
        for (const auto& line : layout.Lines()) EXPECT_FLOAT_EQ(line.area.max.x, layout.Format().width);
    }
}

// The characters of a text from left to right. Capital letters represent Arabic ones.
std::string FromTheLeft(const TextLayout& layout, std::string_view text) {
    std::vector<std::pair<float, char>> characters;
    const auto& glyphs = layout.Text().glyphs;
    // This pairs glyph i with byte i of the text, so it needs one glyph per character, in the
    // order of the text.
    for (std::size_t i = 0; i < glyphs.size(); ++i) characters.emplace_back(layout.Positions()[i].x, text[i]);
    std::sort(characters.begin(), characters.end());
    std::string shown;
    for (const auto& [x, character] : characters) shown += character;
    return shown;
}

TEST_F(TextLayoutTest, RunsInTheDirectionOfItsLetters) {
    const struct {
        const char *font, *text, *shown;
    } cases[] = {
        {"latin en", "abc", "abc"},
        {"latin en", "ABC", "CBA"},
        {"latin en", "say ABC 12!", "say 12 CBA!"},
        {"latin en", "ABC, def", "def ,CBA"},
        {"latin en", "vip ABC!", "vip CBA!"},
        {"arabic ar", "vip ABC!", "!CBA vip"},
        {"arabic ar", "vip!", "vip!"},
        {"arabic ar", "3/10", "3/10"},
    };
    for (const auto& [font, text, shown] : cases) {
        std::string arabic;
        for (char character : std::string_view(text)) {
            // A to C become the Arabic letters U+0628 to U+062A, which run from right to left;
            // other characters stay as they are.
            AppendCharacter(arabic, character >= 'A' && character <= 'Z' ? U'\u0628' + character - 'A' : character);
        }
        // In the Latin font the first letter sets the direction, so the exclamation mark of "vip
        // ABC!" ends up on the right, whereas the Arabic font puts it on the left. Text without
        // Arabic letters runs to the right even there. Digits keep their order inside Arabic text.
        EXPECT_EQ(FromTheLeft(LayOut(font, arabic), text), shown) << text << " in " << font;
    }
}

TEST_F(TextLayoutTest, JoinsArabicLettersAcrossTags) {
    const auto glyphsOf = [](const TextLayout& layout) {
        std::vector<std::uint32_t> indices;
        for (const auto& glyph : layout.Text().glyphs) indices.push_back(glyph.index);
        return indices;
    };
    const auto joined = glyphsOf(LayOut("arabic ar", "ببب"));
    // The colour tag must not cut the text apart before shaping, or the middle letter would lose
    // its joined shape.
    EXPECT_EQ(glyphsOf(LayOut("arabic ar", "ب<color=#FF0000>ب</color>ب")), joined);
    EXPECT_NE(joined[0], joined[1]) << "a letter looks different at the beginning and in the middle";
    EXPECT_NE(joined[1], joined[2]);
}

TEST_F(TextLayoutTest, PlacesLines) {
    const TextLayout layout =
        LayOut("latin en", "wide line \nx", {.size = 10, .width = 200, .lineSpacing = 1.5f, .side = 0.5f});
    const Rect first = layout.Lines()[0].area, second = layout.Lines()[1].area;
    EXPECT_FLOAT_EQ(first.Center().x, 100);
    EXPECT_FLOAT_EQ(second.Center().x, 100);
    // WidthOf measures at size 40 and this text has size 10, hence 10 / 40.
    EXPECT_FLOAT_EQ(first.Size().x, 10 * WidthOf("latin en", "wide line") / 40) << "without the blank";
    EXPECT_FLOAT_EQ(first.max.y, 0);
    // Both sides are negative, as y points up: the second line begins 1.5 line heights below the
    // top of the first.
    EXPECT_FLOAT_EQ(second.max.y - first.max.y, 1.5f * (first.min.y - first.max.y));
    // The layout is as wide as its widest line, not as the 200 available.
    EXPECT_EQ(layout.Size(), Vec2(first.Size().x, -second.min.y));

    const TextLayout capital = LayOut("latin en", "H", {.size = 100, .wraps = false});
    const auto& glyph = capital.Text().glyphs[0];
    // The atlas gives the glyph's area relative to the font size, so its centre is multiplied by
    // 100 and added to the glyph's position.
    const float middle =
        capital.Positions()[0].y + 100 * GlyphAtlas::Instance().Get(*glyph.file, glyph.index)->area.Center().y;
    EXPECT_NEAR(middle, capital.Lines()[0].area.Center().y, 2) << "capital letters stand in the middle of a line";

    const TextLayout mixed = LayOut("latin en", "a<size=200%>b</size><br>a");
    const auto& lines = mixed.Lines();
    EXPECT_FLOAT_EQ(lines[0].area.Size().y, 2 * lines[1].area.Size().y);
}

TEST_F(TextLayoutTest, ShrinksToFitWithoutBreakingWords) {
    const auto text =
        std::make_shared<const ShapedText>(Shape(ReadPlain("mountain path"), *Assets::Require<Font>("latin en")));
    // These are widths per unit of font size, so word * 30 is the width that "mountain" needs at
    // size 30.
    const float word = WidthOf("latin en", "mountain") / 40, all = WidthOf("latin en", "mountain path") / 40;
    const struct {
        Vec2 available;
        float smallest, size;
        std::size_t lines;
    } cases[] = {
        {{all * 40, 50}, 10, 40, 1},    {{all * 40 - 1, 100}, 10, 40, 2}, {{all * 40, 24}, 10, 20, 1},
        {{word * 30, 1000}, 10, 30, 2}, {{word * 30, 1000}, 35, 35, 2},   {{all * 40, 24}, 50, 40, 1},
    };
    for (const auto& [available, smallest, size, lines] : cases) {
        // A line is 1.2 times the font size high: two lines at 40 need 96 of the 100 available,
        // and a height of 24 leaves size 20 for one line. The smallest size wins over the space,
        // as 35 does where 30 would fit, but it doesn't enlarge the text: with 50 the size stays
        // 40.
        const auto layout = TextLayout::ShrinkToFit(text, {.size = 40, .width = available.x}, smallest, available.y);
        EXPECT_LE(layout.Format().size, size);
        // The result may lie less than one below the ideal size, but not above it.
        EXPECT_GT(layout.Format().size, size - 1);
        EXPECT_EQ(layout.Lines().size(), lines) << "at size " << size;
    }
}

TEST_F(TextLayoutTest, FindsCarets) {
    for (const char* text : {"one two", "ä\n\nö", "بسم", ""}) {
        const TextLayout layout = LayOut("latin en", text, {.width = WidthOf("latin en", "one ")});
        // The end of the text has a caret, too, so the loop stops after checking the empty rest.
        // This way the empty text is also checked once.
        for (std::string_view rest = text;; TakeCharacter(rest)) {
            const int textOffset = static_cast<int>(std::string_view(text).size() - rest.size());
            // Going from an offset to its caret and back must give the same offset, also across
            // wrapped lines, empty lines and letters that run from right to left.
            EXPECT_EQ(layout.OffsetAt(layout.CaretAt(textOffset).Center()), textOffset) << text;
            if (rest.empty()) break;
        }
    }
    const TextLayout ligature = LayOut("arabic ar", "لا");
    const auto x = [&](int textOffset) { return ligature.CaretAt(textOffset).min.x; };
    // Two letters of two bytes each share one glyph here. Offset 0 is at its right end, and the
    // caret between the letters divides it in half.
    EXPECT_FLOAT_EQ(x(0), ligature.Size().x);
    EXPECT_FLOAT_EQ(x(2), x(0) / 2);
    EXPECT_FLOAT_EQ(x(4), 0);
}

TEST_F(TextLayoutTest, HasTheLettersOfEachLanguage) {
    const std::pair<const char*, const char*> languages[] = {
        {"latin en", "AZaz 09 .,:;!?'\"()/+-%&#@*=<>[]_~$€©™°×•…–—‘’“”"},
        {"chinese zh-Hans", "升级防御塔，保卫王国！“关”、《》：；（）"},
        {"chinese zh-Hant", "升級防禦塔，保衛王國！「關」"},
        {"latin fr", "ÀÂÆÇÉÈÊËÎÏÔŒÙÛÜŸàâæçéèêëîïôœùûüÿ«»"},
        {"latin de", "ÄÖÜẞäöüß„“"},
        {"latin it", "ÀÈÉÌÒÙàèéìòù"},
        {"japanese ja", "塔を強化して王国を守ろう！カードを引くー。、「」・ァヴ々"},
        {"korean ko", "탑을 강화해 왕국을 지키세요! 뷁"},
        {"latin ru", "АБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯабвгдеёжзийклмнопрстуфхцчшщъыьэюя№"},
        {"latin es", "ÁÉÍÑÓÚÜáéíñóúü¡¿ªº"},
        {"latin pt-BR", "ÁÂÃÀÇÉÊÍÓÔÕÚáâãàçéêíóôõú"},
        {"latin vi",
         "ĂÂĐÊÔƠƯăâđêôơưẠẢẤẦẨẪẬẮẰẲẴẶẸẺẼẾỀỂỄỆỈỊỌỎỐỒỔỖỘỚỜỞỠỢỤỦỨỪỬỮỰỲỴỶỸạảấầẩẫậắằẳẵặẹẻẽếềểễệỉịọỏốồổỗộớờởỡợụủứừửữựỳỵỷỹ₫"},
        {"thai th", "อัปเกรดหอคอยเพื่อปกป้องอาณาจักร ผู้กล้า ๑๒๓ ฿ๆฯ"},
        {"arabic ar", "ابتثجحخدذرزسشصضطظعغفقكلمنهويءآأؤإئىة،؛؟ ٠١٢٣ َُِّْ"},
        {"latin tr", "ÇĞİÖŞÜçğıöşü₺"},
    };
    for (const auto& [font, text] : languages) {
        const TextLayout layout = LayOut(font, text);
        for (const auto& glyph : layout.Text().glyphs) {
            // Index 0 is a font's glyph for missing characters. A UTF-8 character has at most four
            // bytes, so the message shows it whole, perhaps with a part of what follows.
            EXPECT_NE(glyph.index, 0) << font << " lacks " << std::string_view(text + glyph.textOffset).substr(0, 4);
        }
    }
}

// A flag has two characters, an astronaut three, and a brown thumb two.
TEST_F(TextLayoutTest, ShowsEachEmojiAsOnePicture) {
    for (const char* font : {"latin en", "arabic ar", "chinese zh-Hans"}) {
        for (const char* emoji : {"😀", "❤️", "🇩🇪", "👩‍🚀", "👍🏽"}) {
            const TextLayout layout = LayOut(font, emoji);
            // This has to end the test on failure, because front() needs a glyph.
            ASSERT_EQ(layout.Text().glyphs.size(), 1) << font << " " << emoji;
            const auto& glyph = layout.Text().glyphs.front();
            EXPECT_TRUE(GlyphAtlas::Instance().Get(*glyph.file, glyph.index)->isPicture) << font << " " << emoji;
        }
    }
}

}  // namespace
}  // namespace Engine
