#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/text/Markup.h"

namespace Engine {

class Font;
class FontFile;

// The glyphs that a text's characters become beside each other, before it has a size and lines. Lengths are in ems,
// places in the bytes of the original text.
struct ShapedText {
    // Several characters can become one glyph, or one several.
    struct Glyph {
        const FontFile* file;
        std::uint32_t index;  // in that font
        int textOffset;       // of its first character
        float advance;        // to the next glyph
        Vec2 offset;
        LetterStyle style;
        std::uint8_t level;  // of embedding: what is odd runs from right to left
        bool isBlank;
        bool startsCharacter;
        bool mayStartLine;
    };
    // What stands between line breaks.
    struct Paragraph {
        int firstGlyph, endGlyph;
        int textOffset, endTextOffset;
        std::uint8_t level;
    };

    std::vector<Glyph> glyphs;          // in the order of reading
    std::vector<Paragraph> paragraphs;  // at least one
};

ShapedText Shape(const StyledText& text, const Font& font);

}  // namespace Engine
