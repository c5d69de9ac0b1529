#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/text/Markup.h"

namespace Engine {

class Font;
class FontFile;

// The glyphs that a text's characters become beside each other, before it has a size and lines. Lengths are in ems.
struct ShapedText {
    struct Glyph {
        const FontFile* file;
        std::uint32_t index;  // in that font
        int place;      // of its character in the original text, in bytes; several can become one glyph, or one several
        float advance;  // to the next glyph
        Vec2 offset;
        LetterStyle style;
        std::uint8_t
            level;  // odd where the text runs from right to left; what is higher lies embedded in what is lower
        bool isBlank;
        bool startsCharacter;
        bool mayStartLine;
    };
    // What stands between line breaks.
    struct Paragraph {
        int firstGlyph, endGlyph;
        int place, endPlace;  // in the original text
        std::uint8_t level;
    };

    std::vector<Glyph> glyphs;          // in the order of reading
    std::vector<Paragraph> paragraphs;  // at least one
};

ShapedText Shape(const StyledText& text, const Font& font);

}  // namespace Engine
