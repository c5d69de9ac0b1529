#pragma once

#include <memory>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/text/ShapedText.h"

namespace Engine {

struct TextFormat {
    float size = 40;
    float width = 0;  // of the room that it stands in
    bool wraps = true;
    bool cutsWords = true;  // that are wider than the room
    float lineSpacing = 1;  // times the usual
    float side = 0;         // where shorter lines stand, from 0 at the left to 1 at the right
};

// Where each glyph of a text stands. x counts from the left of its room, y from the top of its first line; y goes up.
class TextLayout {
public:
    TextLayout(std::shared_ptr<const ShapedText> text, const TextFormat& format);

    // As large as fits into so much height without cutting a word, from the format's size down to another.
    static TextLayout Fitted(std::shared_ptr<const ShapedText> text, TextFormat format, float smallest, float height);

    struct Line {
        int firstGlyph, endGlyph;       // blanks at its end hang over the edge
        int textOffset, endTextOffset;  // of its characters in the original text, in bytes
        Rect area;                      // without these blanks
    };
    const std::vector<Line>& Lines() const { return lines_; }
    const ShapedText& Text() const { return *text_; }
    const TextFormat& Format() const { return format_; }
    // Where each glyph of the text begins.
    const std::vector<Vec2>& Positions() const { return positions_; }
    // As wide as its longest line.
    const Vec2& Extent() const { return extent_; }

    // A rectangle without width where new letters would be typed, for a place in the original text; and back.
    Rect CaretAt(int textOffset) const;
    int OffsetAt(const Vec2& point) const;

private:
    void AddLine(const ShapedText::Paragraph& paragraph, int firstGlyph, int endGlyph);
    void PositionGlyphs(const Line& line, std::uint8_t level, float blanksWidth);
    float CaretInLine(const Line& line, int textOffset) const;

    std::shared_ptr<const ShapedText> text_;
    TextFormat format_;
    std::vector<Line> lines_;
    std::vector<Vec2> positions_;
    Vec2 extent_{0, 0};
};

}  // namespace Engine
