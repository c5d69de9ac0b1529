#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/text/Markup.h"

namespace Engine {

class Font;
class FontFile;

// A text converted to glyphs, before it gets a size and lines. Lengths are in ems, offsets in bytes of the original
// text.
struct ShapedText {
    // Several characters can become one glyph, and one character several glyphs.
    struct Glyph {
        const FontFile* file;
        std::uint32_t index;  // in the font file
        int textOffset;       // offset of its first character
        float advance;        // distance to the next glyph
        Vec2 offset;
        LetterStyle style;
        std::uint8_t level;  // bidi embedding level; odd levels run from right to left
        bool isSpace;
        bool startsCharacter;
        bool mayStartLine;
    };
    // The text between two line breaks.
    struct Paragraph {
        int firstGlyph, endGlyph;
        int textOffset, endTextOffset;
        std::uint8_t level;
    };

    std::vector<Glyph> glyphs;          // in reading order
    std::vector<Paragraph> paragraphs;  // at least one
};

ShapedText Shape(const StyledText& text, const Font& font);

}  // namespace Engine
