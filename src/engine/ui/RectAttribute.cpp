/*
 * Turns the short text form of a rectangle into anchors, offsets and a pivot. ReadForm cuts the
 * text into shift, margin and place, ReadPlace sorts the words of the place into sides and
 * lengths, and the attribute then works out both axes with the same formulas. Text that is not
 * understood as a side or length throws std::invalid_argument.
 */
#include <fmt/format.h>

#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/templates/NodeAttribute.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sides.h"
#include "engine/ui/SizeToContent.h"

// The short form of a rectangle: rect="top left 100 80 margin 20 at 0 -5"
namespace Engine {

namespace {

struct Length {
    float units = 0;
    float part = 0;  // of what the parent has
    bool fitsContent = false;
};
constexpr Length Whole{.part = 1};

struct Form {
    Alignment place;
    Length length[2] = {Whole, Whole};
    Edges margin;
    Vec2 shift{0, 0};
};

// "50%" becomes a part of 0.5 and "80" becomes 80 units. With "auto" both stay 0, as the content
// is to give the size.
Length ReadLength(std::string_view word) {
    if (word == "auto") return {.fitsContent = true};
    const bool isPart = word.ends_with('%');
    const auto number = ParseNumber<float>(isPart ? word.substr(0, word.size() - 1) : word);
    if (!number) throw std::invalid_argument(fmt::format("'{}' is neither a side nor a length", word));
    return isPart ? Length{.part = *number / 100} : Length{.units = *number};
}

void ReadPlace(std::string_view text, Form& form) {
    std::vector<Length> lengths;
    for (std::string_view word : Split(text, ' ')) {
        if (!word.empty() && !ReadSide(word, form.place)) lengths.push_back(ReadLength(word));
    }
    if (lengths.size() == 1) {
        const bool onSide[2] = {form.place.side.x != 0.5f, form.place.side.y != 0.5f};
        // A single length at just one side is the thickness of a strip: 80 at the top middle, side
        // (0.5, 1), gives full width and a height of 80. In a corner or the centre it is used for
        // both axes.
        for (int axis : {0, 1}) form.length[axis] = onSide[1 - axis] && !onSide[axis] ? Whole : lengths[0];
    } else if (lengths.size() == 2) {
        for (int axis : {0, 1}) form.length[axis] = lengths[axis];
    } else {
        throw std::invalid_argument(fmt::format("'{}' should say how large: \"center 300 80\"", text));
    }
}

// Takes off what a word introduces, and the word.
std::string_view TakeFrom(std::string_view word, std::string_view& text) {
    const std::size_t start = text.find(word);
    if (start == text.npos) return {};
    const std::string_view taken = text.substr(start + word.size());
    text = text.substr(0, start);
    return taken;
}

Form ReadForm(std::string_view text) {
    Form form;
    // The shift is taken off first because TakeFrom takes everything up to the end. From "top left
    // 100 80 margin 20 at 0 -5" it takes "0 -5", then the margin "20", and "top left 100 80" is
    // left for ReadPlace.
    if (const auto shift = TakeFrom(" at ", text); !shift.empty()) ReadText(shift, form.shift);
    if (const auto margin = TakeFrom(" margin ", text); !margin.empty()) ReadText(margin, form.margin);
    // Here the lengths stay Whole, so the anchors become 0 and 1 whatever the side is. A number
    // after the word is the margin: "fill 20".
    if (!text.starts_with("fill")) {
        ReadPlace(text, form);
    } else if (const auto margin = Trim(text.substr(4)); !margin.empty()) {
        ReadText(margin, form.margin);
    }
    return form;
}

const NodeAttribute<RectTransform> rect("rect", [](RectTransform& rect, const FieldData& data) {
    const Form form = ReadForm(data.Text());
    Vec2 anchorMin, anchorMax, offsetMin, offsetMax, pivot = rect.Pivot();
    for (int axis : {0, 1}) {
        const Length& length = form.length[axis];
        const float side = form.place.side[axis];
        const float margins = form.margin.Sum()[axis];
        anchorMin[axis] = side * (1 - length.part);
        anchorMax[axis] = anchorMin[axis] + length.part;
        // For 80 units at the top, side 1, with margins of 20 at both ends, both anchors are 1 and
        // the offsets are 20 - 40 - 80 = -100 and -100 + 80 = -20. For a length of 100% they are
        // 20 and 20 - 40 = -20 from the anchors 0 and 1.
        offsetMin[axis] = form.margin.min[axis] - anchorMin[axis] * margins - side * length.units;
        offsetMax[axis] = offsetMin[axis] - length.part * margins + length.units;
        if (length.fitsContent) pivot[axis] = side;  // it grows away from its side
    }
    rect.SetPivot(pivot);
    rect.SetAnchors(anchorMin, anchorMax);
    rect.SetOffsets(offsetMin + form.shift, offsetMax + form.shift);
    SizeToContent::Set(rect.Object(), form.length[0].fitsContent, form.length[1].fitsContent);
});

// Around another point than the middle: the rectangle stays where it is.
const NodeAttribute<RectTransform> pivot("pivot", [](RectTransform& rect, const FieldData& data) {
    // Copies, since the offsets have to be read before the pivot changes and set again afterwards.
    const Vec2 min = rect.OffsetMin(), max = rect.OffsetMax();
    rect.SetPivot(data.As<Vec2>());
    rect.SetOffsets(min, max);
});

}  // namespace

}  // namespace Engine
