#pragma once

#include <memory>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/text/ShapedText.h"

namespace Engine {

// Parameters of a TextLayout.
struct TextFormat {
    float size = 40;
    float width = 0;  // of the available space
    bool wraps = true;
    bool breaksWords = true;  // if they are wider than the available space
    bool balanced = false;    // makes lines about equally long, instead of a last one with a single word
    float lineSpacing = 1;    // 1 is normal
    float side = 0;           // horizontal alignment, from 0 (left) to 1 (right)
};

// The lines of a text and the position of each glyph. x starts at the left of the available space, y at the top of the
// first line; y goes up.
class TextLayout {
public:
    TextLayout(std::shared_ptr<const ShapedText> text, const TextFormat& format);

    // Uses the largest size, from the format's down to `minSize`, at which the text fits into the height without
    // breaking words.
    static TextLayout ShrinkToFit(std::shared_ptr<const ShapedText> text, TextFormat format, float minSize,
                                  float height);

    struct Line {
        int firstGlyph, endGlyph;       // including spaces at the end
        int textOffset, endTextOffset;  // byte offsets in the original text
        Rect area;                      // without spaces at the end
    };
    const std::vector<Line>& Lines() const { return lines_; }
    const ShapedText& Text() const { return *text_; }
    const TextFormat& Format() const { return format_; }
    // Position of each glyph's origin.
    const std::vector<Vec2>& Positions() const { return positions_; }
    // Width of the longest line, and height of all lines.
    const Vec2& Size() const { return size_; }

    // The caret as a rectangle of width 0, for a byte offset in the original text; and the offset nearest to a point.
    Rect CaretAt(int textOffset) const;
    int OffsetAt(const Vec2& point) const;

private:
    void AddLine(const ShapedText::Paragraph& paragraph, int firstGlyph, int endGlyph);
    void PositionGlyphs(const Line& line, std::uint8_t level, float spacesWidth);
    float CaretInLine(const Line& line, int textOffset) const;

    std::shared_ptr<const ShapedText> text_;
    TextFormat format_;
    std::vector<Line> lines_;
    std::vector<Vec2> positions_;
    Vec2 size_{0, 0};
};

}  // namespace Engine
