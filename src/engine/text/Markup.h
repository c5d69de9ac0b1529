#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace Engine {

// A text with tags. Where it has a type of its own, a player's text can't become one by mistake.
struct Markup {
    std::string text;
};

// What sets some letters apart from the rest of their text.
struct LetterStyle {
    std::optional<Color> color;
    float scale = 1;
    bool bold = false;
};

// A text as its reader sees it, in UTF-16 units.
struct StyledText {
    std::u16string units;
    std::vector<int> offsets;         // of each unit in the original text, in bytes; and of its end
    std::vector<LetterStyle> styles;  // of each unit
};

// The text as it is.
StyledText ReadPlain(std::string_view text);

// With tags: <color=#FF8800>, with two more digits for its opacity, <size=150%>, <b> and <br>. All but the last reach
// to their closing tag: </color>. What is no tag, or has no partner, is part of the text. A colour may also
// have its closing tag first, as Arabic texts do.
StyledText ReadMarkup(std::string_view text);

// A text as a part of markup that is shown as it is, tags and all: whatever players have written.
std::string EscapeMarkup(std::string_view text);

}  // namespace Engine
