/*
 * Translates the short text of a node's attribute into anchors, offsets and pivot of its
 * RectTransform. ParseRect cuts the text from its end, first the shift, then the margin, and reads
 * the rest as sides and sizes. The attribute then computes the rectangle from these parts, and
 * passes on to SizeToContent which axes fit their content.
 */
#include <fmt/format.h>

#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/templates/NodeAttribute.h"
#include "engine/ui/layout/RectTransform.h"
#include "engine/ui/layout/Sides.h"
#include "engine/ui/layout/SizeToContent.h"

// The attribute `rect` of nodes: rect="top left 100 80 margin 20 at 0 -5"
namespace Engine {

namespace {

// The parsed attribute. Sizes are the sum of a length and a part of the parent's size.
struct ParsedRect {
    Alignment alignment;
    Vec2 length{0, 0}, part{1, 1};
    bool fitsContent[2] = {false, false};
    Edges margin;
    Vec2 shift{0, 0};

    void SetLength(int axis, std::string_view word) {
        // Clears the default part of 1, which would stretch the axis. "50%" then gives part 0.5
        // and length 0, "80" gives length 80 and part 0.
        length[axis] = part[axis] = 0;
        fitsContent[axis] = word == "auto";
        if (fitsContent[axis]) return;
        const bool isPart = word.ends_with('%');
        const auto number = ParseNumber<float>(isPart ? word.substr(0, word.size() - 1) : word);
        if (!number) throw std::invalid_argument(fmt::format("'{}' is neither a side nor a length", word));
        (isPart ? part : length)[axis] = isPart ? *number / 100 : *number;
    }
};

void ReadAlignmentAndSize(std::string_view text, ParsedRect& parsed) {
    std::vector<std::string_view> lengths;
    for (std::string_view word : WordsOf(text)) {
        // Words that aren't sides are taken as sizes, so a misspelled side is reported by
        // SetLength or by the count below.
        if (!ReadSide(word, parsed.alignment)) lengths.push_back(word);
    }
    if (lengths.empty() || lengths.size() > 2) {
        throw std::invalid_argument(fmt::format("'{}' should say how large: \"center 300 80\"", text));
    }
    const bool onSide[2] = {parsed.alignment.side.x != 0.5f, parsed.alignment.side.y != 0.5f};
    for (int axis : {0, 1}) {
        // A single length beside one edge is the thickness of a bar: "left 80" is 80 wide and
        // keeps the full height. "top left 80" and "center 80" are squares.
        const bool stretches = lengths.size() == 1 && onSide[1 - axis] && !onSide[axis];
        if (!stretches) parsed.SetLength(axis, lengths.size() == 1 ? lengths[0] : lengths[axis]);
    }
}

// Removes a keyword with all that follows it, and returns what follows.
std::string_view RemoveKeyword(std::string_view word, std::string_view& text) {
    const std::size_t start = text.find(word);
    if (start == text.npos) return {};
    const std::string_view taken = text.substr(start + word.size());
    text = text.substr(0, start);
    return taken;
}

ParsedRect ParseRect(std::string_view text) {
    ParsedRect parsed;
    // The shift has to come last in the text and be removed first, because RemoveKeyword takes
    // everything up to the end.
    if (const auto shift = RemoveKeyword(" at ", text); !shift.empty()) ReadText(shift, parsed.shift);
    if (const auto margin = RemoveKeyword(" margin ", text); !margin.empty()) ReadText(margin, parsed.margin);
    if (!text.starts_with("fill")) {
        ReadAlignmentAndSize(text, parsed);
    } else if (const auto margin = Trim(text.substr(4)); !margin.empty()) {
        ReadText(margin, parsed.margin);
    }
    return parsed;
}

const NodeAttribute<RectTransform> rect("rect", [](RectTransform& rect, const FieldData& data) {
    const ParsedRect parsed = ParseRect(data.Text());
    const Vec2& side = parsed.alignment.side;
    // At the right side, a part of 0.5 gives anchors from 0.5 to 1.
    const Vec2 anchorMin = side * (Vec2(1) - parsed.part);
    // For a length of 100 at the right with margins of 20, the anchor is 1 and the offsets are 20
    // - 40 - 100 = -120 and -120 + 100 = -20. With part 1 and no length, they are 20 and -20.
    const Vec2 offsetMin = parsed.margin.min - anchorMin * parsed.margin.Sum() - side * parsed.length + parsed.shift;
    Vec2 pivot = rect.Pivot();
    for (int axis : {0, 1}) {
        if (parsed.fitsContent[axis]) pivot[axis] = side[axis];  // so that it grows away from its side
    }
    // Must precede SetOffsets, which computes the position from the pivot.
    rect.SetPivot(pivot);
    rect.SetAnchors(anchorMin, anchorMin + parsed.part);
    rect.SetOffsets(offsetMin, offsetMin - parsed.part * parsed.margin.Sum() + parsed.length);
    SizeToContent::Set(rect.Object(), parsed.fitsContent[0], parsed.fitsContent[1]);
});

// Changes the pivot without moving the rectangle.
const NodeAttribute<RectTransform> pivot("pivot", [](RectTransform& rect, const FieldData& data) {
    // Both offsets depend on the pivot, so they are read before it changes. Setting them again
    // adapts the anchored position.
    const Vec2 min = rect.OffsetMin(), max = rect.OffsetMax();
    rect.SetPivot(data.As<Vec2>());
    rect.SetOffsets(min, max);
});

}  // namespace

}  // namespace Engine
