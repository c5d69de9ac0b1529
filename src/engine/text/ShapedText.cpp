/*
 * Converts a styled text to glyphs with ICU and HarfBuzz. The text is split at newlines into
 * paragraphs; each gets its bidi levels and is then cut into runs of one direction and one font
 * file, which are shaped one by one. Glyphs are appended in reading order, since the visual order
 * depends on line breaks that aren't known yet. One bidi object and one buffer serve all runs, so
 * their results must be used before the next paragraph or run.
 */
#include "engine/text/ShapedText.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>

#include "engine/text/Font.h"
#include "engine/text/FontFile.h"

namespace Engine {

namespace {

// Additional space between letters, in ems, because they are drawn fatter than in their fonts, and bold ones even more.
constexpr float Spacing = 0.015f, BoldSpacing = 0.045f;

struct Close {
    void operator()(UBiDi* bidi) const { ubidi_close(bidi); }
    void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

class Shaper {
public:
    // Both arguments are kept as references and must outlive the Shaper.
    Shaper(const StyledText& text, const Font& font)
        : text_(text), font_(font), lineStarts_(font.LineStarts(text.units)) {}

    ShapedText Shape() {
        const int length = static_cast<int>(text_.units.size());
        // The comparison includes `length`, so an empty text has one empty paragraph, and a text
        // that ends with a newline has an empty last one. For "a" and a newline, the paragraphs
        // start at 0 and 2.
        for (int start = 0; start <= length;) {
            const int end = static_cast<int>(std::min(text_.units.find(u'\n', start), text_.units.size()));
            ShapeParagraph(start, end);
            start = end + 1;
        }
        return std::move(shaped_);
    }

private:
    void ShapeParagraph(int start, int end) {
        ShapedText::Paragraph paragraph{.firstGlyph = static_cast<int>(shaped_.glyphs.size()),
                                        .endGlyph = 0,
                                        .textOffset = text_.offsets[start],
                                        .endTextOffset = text_.offsets[end],
                                        .level = 0};
        FindLevels(start, end);
        paragraph.level = ubidi_getParaLevel(bidi_.get());
        for (int at = start; at < end;) at = ShapeRun(start, at, end);
        paragraph.endGlyph = static_cast<int>(shaped_.glyphs.size());
        shaped_.paragraphs.push_back(paragraph);
    }

    // A paragraph has the direction of its first letter. In a language that runs from right to left, one letter of that
    // direction is enough.
    void FindLevels(int start, int end) {
        UErrorCode error = U_ZERO_ERROR;
        const char16_t* units = text_.units.data() + start;
        ubidi_setPara(bidi_.get(), units, end - start, UBIDI_DEFAULT_LTR, nullptr, &error);
        // Level 1 makes the whole paragraph run from right to left. Texts that run purely from
        // left to right keep their direction even in such a language.
        if (font_.IsRightToLeft() && ubidi_getDirection(bidi_.get()) != UBIDI_LTR) {
            ubidi_setPara(bidi_.get(), units, end - start, 1, nullptr, &error);
        }
        // The levels belong to the bidi object and are valid until its next ubidi_setPara. An
        // empty paragraph has none, and no run reads them.
        levels_ = end > start ? ubidi_getLevels(bidi_.get(), &error) : nullptr;
    }

    // Adds the glyphs of the longest part that has one direction and one font. Returns the end of that part.
    int ShapeRun(int paragraph, int start, int end) {
        // Levels count from the start of the paragraph, the other indices from the start of the
        // text.
        const std::uint8_t level = levels_[start - paragraph];
        const FontFile* file = nullptr;
        int at = start;
        while (at < end && levels_[at - paragraph] == level) {
            int next = at;
            char32_t character;
            U16_NEXT(text_.units, next, end, character);
            // Invisible characters join emojis to one.
            const bool belongsToLast = u_hasBinaryProperty(character, UCHAR_GRAPHEME_EXTEND) ||
                                       u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
            // A joining character stays in the current font, even if another would be found for
            // it, because a change of font would split the emoji. At the start of a run there is
            // nothing to join, so it gets its own font.
            const FontFile* own = file && belongsToLast ? file : &font_.FindFile(character);
            if (file && own != file) break;
            file = own;
            at = next;
        }
        AddGlyphs(start, at, *file, level);
        return at;
    }

    void AddGlyphs(int start, int end, const FontFile& file, std::uint8_t level) {
        hb_buffer_t* buffer = buffer_.get();
        hb_buffer_clear_contents(buffer);
        // Passes the whole text with the range of the run. HarfBuzz then sees the neighbouring
        // letters, which can affect the shapes at the edges, and its clusters are indices into the
        // whole text, as needed below.
        hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text_.units.data()),
                            static_cast<int>(text_.units.size()), start, end - start);
        hb_buffer_set_direction(buffer, level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_language(buffer, font_.Language());
        // Fills in only what isn't set yet, such as the script.
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(file.Shaper(), buffer, nullptr, 0);
        // HarfBuzz returns such runs from left to right; reversing them restores the reading
        // order.
        if (level % 2) hb_buffer_reverse(buffer);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; ++i) {
            const unsigned unit = infos[i].cluster;
            const int textOffset = text_.offsets[unit];
            // Glyphs with the same offset belong to one character, such as a letter and its
            // separate accent. Only the first may start a line or take a caret.
            const bool startsCharacter = shaped_.glyphs.empty() || shaped_.glyphs.back().textOffset != textOffset;
            const LetterStyle& style = text_.styles[unit];
            // Converts font units to ems: an advance of half UnitsPerEm at 150% becomes 0.75.
            const float scale = style.scale / FontFile::UnitsPerEm;
            const float advance = static_cast<float>(positions[i].x_advance) * scale;
            const Vec2 lift(0, file.BaselineOffset() * style.scale);
            // Added only to glyphs with a positive advance, so that a mark without one doesn't
            // widen its letter.
            const float spacing = (style.bold ? BoldSpacing : Spacing) * style.scale;
            shaped_.glyphs.push_back({.file = &file,
                                      .index = infos[i].codepoint,
                                      .textOffset = textOffset,
                                      .advance = advance > 0 ? advance + spacing : advance,
                                      .offset = Vec2(positions[i].x_offset, positions[i].y_offset) * scale + lift,
                                      .style = style,
                                      .level = level,
                                      .isSpace = u_isUWhiteSpace(text_.units[unit]) != 0,
                                      .startsCharacter = startsCharacter,
                                      .mayStartLine = startsCharacter && lineStarts_[unit]});
        }
    }

    const StyledText& text_;
    const Font& font_;
    const std::vector<bool> lineStarts_;
    const std::unique_ptr<UBiDi, Close> bidi_{ubidi_open()};
    const UBiDiLevel* levels_ = nullptr;  // one for each unit of the paragraph
    const std::unique_ptr<hb_buffer_t, Close> buffer_{hb_buffer_create()};
    ShapedText shaped_;
};

}  // namespace

ShapedText Shape(const StyledText& text, const Font& font) { return Shaper(text, font).Shape(); }

}  // namespace Engine
