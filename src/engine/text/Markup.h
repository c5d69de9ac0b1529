#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace Engine {

// A text with markup tags. It is a type of its own, so that a player's text can't be used as markup by mistake.
struct Markup {
    std::string text;
};

// The style that tags give to a part of a text.
struct LetterStyle {
    std::optional<Color> color;
    float scale = 1;
    bool bold = false;
};

// A text without its tags, in UTF-16 units, and the style of each unit.
struct StyledText {
    std::u16string units;
    std::vector<int> offsets;         // byte offset of each unit in the original text, and of its end
    std::vector<LetterStyle> styles;  // one for each unit
};

// Reads a text without markup.
StyledText ReadPlain(std::string_view text);

// Reads a text with the tags <color=#FF8800>, with two more digits for the opacity, <size=150%>, <b> and <br>. All but
// the last end with a closing tag: </color>. Unknown and unpaired tags are shown as text. The tags of a colour may be
// in reverse order, as in Arabic texts.
StyledText ReadMarkup(std::string_view text);

// Escapes a text, so that tags in it are shown as text when it becomes part of a markup text.
std::string EscapeMarkup(std::string_view text);

}  // namespace Engine
