/*
 * Breaks shaped glyphs into lines, positions them, and converts between text offsets and caret
 * positions. The constructor goes through the paragraphs: EndOfLine finds each break, AddLine
 * stacks the line below the earlier ones, and PositionGlyphs places its glyphs in visual order.
 * Glyph positions are stored by reading order, so they share indices with the shaped text. The y
 * axis points up and the first line's top is at 0, so lines have negative coordinates. ShrinkToFit
 * lays out the same shaped text at several sizes without shaping it again.
 */
#include "engine/text/TextLayout.h"

#include <unicode/ubidi.h>

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

// In ems, and the same for all fonts, so that texts look alike in all languages. Capital letters are vertically centred
// in the line.
constexpr float LineHeight = 1.2f, BelowBaseline = 0.24f;
constexpr float Tolerance = 0.01f;  // so that a text fits into its own measured width
constexpr float Precision = 0.5f;   // of the font size found by ShrinkToFit

using Glyph = ShapedText::Glyph;

// End of the line that starts with the glyph `first`.
int EndOfLine(const std::vector<Glyph>& glyphs, int first, int end, const TextFormat& format) {
    if (!format.wraps) return end;
    float width = 0;
    int lastStart = first, lastCharacter = first;
    for (int i = first; i < end; ++i) {
        const Glyph& glyph = glyphs[i];
        if (glyph.mayStartLine) lastStart = i;
        if (glyph.startsCharacter) lastCharacter = i;
        width += glyph.advance * format.size;
        // Spaces may stick out at the end of a line, so they never cause a break.
        if (glyph.isSpace || width <= format.width + Tolerance) continue;
        // Breaks before the last word that began in this line. If words start at 0, 40 and 80 and
        // the third ends beyond a width of 100, the line ends at 80. A break at `first` itself
        // would give an empty line and an endless loop. A single word that is too long continues
        // to the next possible break, unless words may be broken.
        if (lastStart > first) return lastStart;
        if (format.breaksWords && lastCharacter > first) return lastCharacter;
    }
    return end;
}

int NextCharacter(const std::vector<Glyph>& glyphs, int glyph, int end) {
    do ++glyph;
    while (glyph < end && !glyphs[glyph].startsCharacter);
    return glyph;
}

// End of a line without the spaces at its end.
int EndOfWords(const std::vector<Glyph>& glyphs, int first, int end) {
    while (end > first && glyphs[end - 1].isSpace) --end;
    return end;
}

float WidthOf(const std::vector<Glyph>& glyphs, int first, int end, float size) {
    float width = 0;
    for (int i = first; i < end; ++i) width += glyphs[i].advance * size;
    return width;
}

// Whether the glyphs fit into so many lines without breaking words.
bool Fit(const std::vector<Glyph>& glyphs, int first, int end, TextFormat format, int lines) {
    format.breaksWords = false;
    for (; first < end; --lines) {
        const int next = EndOfLine(glyphs, first, end, format);
        const float width = WidthOf(glyphs, first, EndOfWords(glyphs, first, next), format.size);
        // Glyphs are left here, so having no lines left means failure. A word wider than the
        // format fails too, because EndOfLine leaves it whole.
        if (lines == 0 || width > format.width + Tolerance) return false;
        first = next;
    }
    return true;
}

// The narrowest width at which the glyphs need no more lines than at the format's.
float BalancedWidth(const std::vector<Glyph>& glyphs, int first, int end, TextFormat format) {
    int lines = 0;
    for (int next = first; next < end; ++lines) next = EndOfLine(glyphs, next, end, format);
    float tooNarrow = 0, width = format.width;
    // Bisects to a precision of 1: `width` is the format's own or one that fitted, `tooNarrow` is
    // 0 or one that didn't. From 400, it tries 200, then 100 or 300. A single line has nothing to
    // balance.
    while (lines > 1 && width - tooNarrow > 1) {
        format.width = (tooNarrow + width) / 2;
        (Fit(glyphs, first, end, format, lines) ? width : tooNarrow) = format.width;
    }
    return width;
}

// Scale of the largest glyph in a line.
float ScaleOf(const std::vector<Glyph>& glyphs, int first, int end) {
    // An empty line gets the height of normal text.
    if (first == end) return 1;
    const auto smaller = [](const Glyph& a, const Glyph& b) { return a.style.scale < b.style.scale; };
    return std::max_element(glyphs.begin() + first, glyphs.begin() + end, smaller)->style.scale;
}

}  // namespace

TextLayout::TextLayout(std::shared_ptr<const ShapedText> text, const TextFormat& format)
    : text_(std::move(text)), format_(format), positions_(text_->glyphs.size()) {
    for (const ShapedText::Paragraph& paragraph : text_->paragraphs) {
        int first = paragraph.firstGlyph;
        TextFormat breaks = format_;
        // Only the breaks use the balanced width; AddLine still aligns the lines in the full one.
        if (format_.balanced) breaks.width = BalancedWidth(text_->glyphs, first, paragraph.endGlyph, format_);
        // Runs at least once, so that an empty paragraph takes up a line and the caret has a place
        // there.
        do {
            const int end = EndOfLine(text_->glyphs, first, paragraph.endGlyph, breaks);
            AddLine(paragraph, first, end);
            first = end;
        } while (first < paragraph.endGlyph);
    }
}

void TextLayout::AddLine(const ShapedText::Paragraph& paragraph, int firstGlyph, int endGlyph) {
    const auto& glyphs = text_->glyphs;
    const int endOfWords = EndOfWords(glyphs, firstGlyph, endGlyph);
    const float width = WidthOf(glyphs, firstGlyph, endOfWords, format_.size);
    const float height = LineHeight * ScaleOf(glyphs, firstGlyph, endGlyph) * format_.size;
    // At size 40, a line is 48 high, and a spacing of 1.5 adds a gap of 24 above it, except for
    // the first line.
    const float gap = lines_.empty() ? 0 : height * (format_.lineSpacing - 1);
    // A `side` of 0 aligns left, 0.5 centres and 1 aligns right.
    const float left = (format_.width - width) * format_.side;
    size_ = {std::max(size_.x, width), size_.y + gap + height};
    // `size_` already includes this line, so its bottom is at -size_.y: a first line of height 48
    // reaches from -48 to 0. At its ends, a paragraph's own offsets are used, because an empty one
    // has no glyphs to ask.
    lines_.push_back(
        {.firstGlyph = firstGlyph,
         .endGlyph = endGlyph,
         .textOffset = firstGlyph == paragraph.firstGlyph ? paragraph.textOffset : glyphs[firstGlyph].textOffset,
         .endTextOffset = endGlyph == paragraph.endGlyph ? paragraph.endTextOffset : glyphs[endGlyph].textOffset,
         .area = {{left, -size_.y}, {left + width, height - size_.y}}});
    PositionGlyphs(lines_.back(), paragraph.level, WidthOf(glyphs, endOfWords, endGlyph, format_.size));
}

void TextLayout::PositionGlyphs(const Line& line, std::uint8_t level, float spacesWidth) {
    const int count = line.endGlyph - line.firstGlyph;
    const Glyph* glyphs = text_->glyphs.data() + line.firstGlyph;
    std::vector<UBiDiLevel> levels(count);
    for (int i = 0; i < count; ++i) levels[i] = glyphs[i].level;
    // Spaces at the end of a line take the paragraph's direction, so that they end up at its outer
    // edge and not between words.
    std::fill(levels.begin() + EndOfWords(text_->glyphs, line.firstGlyph, line.endGlyph) - line.firstGlyph,
              levels.end(), level);
    std::vector<int> fromTheLeft(count);
    // Gives the reading index for each visual place: levels 0, 0, 1, 1 become 0, 1, 3, 2.
    ubidi_reorderVisual(levels.data(), count, fromTheLeft.data());

    Vec2 pen(line.area.min.x, line.area.min.y + line.area.Size().y * BelowBaseline / LineHeight);
    // From right to left, the final spaces are the leftmost glyphs. Starting further left by their
    // width keeps the words inside the line's area.
    if (level % 2) pen.x -= spacesWidth;
    for (int glyph : fromTheLeft) {
        positions_[line.firstGlyph + glyph] = pen;
        pen.x += glyphs[glyph].advance * format_.size;
    }
}

Rect TextLayout::CaretAt(int textOffset) const {
    // Searches from the last line, so that an offset at a wrap belongs to the line that starts
    // there.
    auto line = lines_.end() - 1;
    while (line != lines_.begin() && line->textOffset > textOffset) --line;
    Rect caret = line->area;
    if (line->firstGlyph < line->endGlyph) caret.min.x = CaretInLine(*line, textOffset);
    caret.max.x = caret.min.x;
    return caret;
}

float TextLayout::CaretInLine(const Line& line, int textOffset) const {
    const auto& glyphs = text_->glyphs;
    int first = line.firstGlyph, end = NextCharacter(glyphs, first, line.endGlyph);
    while (end < line.endGlyph && glyphs[end].textOffset <= textOffset) {
        first = end;
        end = NextCharacter(glyphs, first, line.endGlyph);
    }
    // If several characters became one glyph, the caret may be inside of it.
    const int start = glyphs[first].textOffset,
              next = end < line.endGlyph ? glyphs[end].textOffset : line.endTextOffset;
    // For a glyph of three one-byte characters, the second offset gives 1/3. With a width of 12,
    // the caret is 4 from its left edge, or 8 if it runs from right to left.
    const float part =
        std::clamp(static_cast<float>(textOffset - start) / static_cast<float>(next - start), 0.0f, 1.0f);
    const float width = WidthOf(glyphs, first, end, format_.size);
    return glyphs[first].level % 2 ? positions_[end - 1].x + width * (1 - part) : positions_[first].x + width * part;
}

int TextLayout::OffsetAt(const Vec2& point) const {
    // A point above all lines selects the first, one below them the last.
    auto line = lines_.begin();
    while (line + 1 != lines_.end() && line->area.min.y > point.y) ++line;
    int nearest = line->textOffset;
    const auto distance = [&](int textOffset) { return std::abs(CaretAt(textOffset).min.x - point.x); };
    const auto compare = [&](int textOffset) {
        if (distance(textOffset) < distance(nearest)) nearest = textOffset;
    };
    for (int i = line->firstGlyph; i < line->endGlyph; ++i) compare(text_->glyphs[i].textOffset);
    // The end of a wrapped line is also the start of the next, where CaretAt would put it, so its
    // distance would be measured in the wrong line. After a paragraph, the newline keeps the two
    // offsets apart.
    const bool endsParagraph = line + 1 == lines_.end() || line[1].textOffset != line->endTextOffset;
    if (endsParagraph) compare(line->endTextOffset);
    return nearest;
}

TextLayout TextLayout::ShrinkToFit(std::shared_ptr<const ShapedText> text, TextFormat format, float minSize,
                                   float height) {
    const auto layoutOf = [&](float size, bool breaksWords) {
        format.size = size;
        format.breaksWords = breaksWords;
        return TextLayout(text, format);
    };
    const auto fits = [&](const TextLayout& layout) {
        return layout.Size().x <= format.width + Tolerance && layout.Size().y <= height + Tolerance;
    };
    float maxSize = format.size;
    minSize = std::min(minSize, maxSize);
    TextLayout layout = layoutOf(maxSize, false);
    if (fits(layout)) return layout;
    // Bisects without breaking words, so that a long word shrinks the text first. Between 20 and
    // 40 this takes six layouts.
    while (maxSize - minSize > Precision) {
        const float size = (minSize + maxSize) / 2;
        (fits(layoutOf(size, false)) ? minSize : maxSize) = size;
    }
    // If no tried size fits, this is the minimum, and words may now be broken.
    return layoutOf(minSize, true);
}

}  // namespace Engine
