/*
 * Parses the texts of paddings and alignments, and throws std::invalid_argument for those it can't
 * read. ReadSide handles a single word and changes only the axis which that word names, so
 * ReadText can combine several words.
 */
#include "engine/ui/layout/Sides.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/templates/FieldTexts.h"

namespace Engine {

void ReadText(std::string_view text, Edges& edges) {
    const auto n = ParseNumbers(text);
    switch (n.size()) {
        case 1:
            edges = {Vec2(n[0]), Vec2(n[0])};
            break;
        case 2:
            edges = {{n[0], n[1]}, {n[0], n[1]}};
            break;
        case 4:
            edges = {{n[0], n[1]}, {n[2], n[3]}};
            break;
        default:
            throw std::invalid_argument(fmt::format("'{}' should be one, two or four numbers", text));
    }
}

bool ReadSide(std::string_view word, Alignment& alignment) {
    Vec2& side = alignment.side;
    if (word == "left") return side.x = 0, true;
    if (word == "right") return side.x = 1, true;
    if (word == "bottom") return side.y = 0, true;
    if (word == "top") return side.y = 1, true;
    // Accepted without changing anything, so "top center" keeps x at 0.5 and sets y to 1.
    return word == "center";
}

void ReadText(std::string_view text, Alignment& alignment) {
    // Axes that no word names must start centered. Empty text therefore means the center, and of
    // "left right" the last word wins.
    alignment = {};
    for (std::string_view word : WordsOf(text)) {
        if (ReadSide(word, alignment)) continue;
        throw std::invalid_argument(fmt::format("'{}' is none of left, right, top, bottom and center", word));
    }
}

}  // namespace Engine
