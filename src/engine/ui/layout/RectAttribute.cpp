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
struct RectSpec {
    Alignment alignment;
    Vec2 length{0, 0}, part{1, 1};
    bool fitsContent[2] = {false, false};
    Edges margin;
    Vec2 shift{0, 0};

    void SetLength(int axis, std::string_view word) {
        length[axis] = part[axis] = 0;
        fitsContent[axis] = word == "auto";
        if (fitsContent[axis]) return;
        const bool isPart = word.ends_with('%');
        const auto number = ParseNumber<float>(isPart ? word.substr(0, word.size() - 1) : word);
        if (!number) throw std::invalid_argument(fmt::format("'{}' is neither a side nor a length", word));
        (isPart ? part : length)[axis] = isPart ? *number / 100 : *number;
    }
};

void ReadAlignmentAndSize(std::string_view text, RectSpec& spec) {
    std::vector<std::string_view> lengths;
    for (std::string_view word : WordsOf(text)) {
        if (!ReadSide(word, spec.alignment)) lengths.push_back(word);
    }
    if (lengths.empty() || lengths.size() > 2) {
        throw std::invalid_argument(fmt::format("'{}' should say how large: \"center 300 80\"", text));
    }
    const bool onSide[2] = {spec.alignment.side.x != 0.5f, spec.alignment.side.y != 0.5f};
    for (int axis : {0, 1}) {
        const bool stretches = lengths.size() == 1 && onSide[1 - axis] && !onSide[axis];
        if (!stretches) spec.SetLength(axis, lengths.size() == 1 ? lengths[0] : lengths[axis]);
    }
}

// Removes a keyword with all that follows it, and returns what follows.
std::string_view CancelFor(std::string_view word, std::string_view& text) {
    const std::size_t start = text.find(word);
    if (start == text.npos) return {};
    const std::string_view taken = text.substr(start + word.size());
    text = text.substr(0, start);
    return taken;
}

RectSpec ReadRectSpec(std::string_view text) {
    RectSpec spec;
    if (const auto shift = CancelFor(" at ", text); !shift.empty()) ReadText(shift, spec.shift);
    if (const auto margin = CancelFor(" margin ", text); !margin.empty()) ReadText(margin, spec.margin);
    if (!text.starts_with("fill")) {
        ReadAlignmentAndSize(text, spec);
    } else if (const auto margin = Trim(text.substr(4)); !margin.empty()) {
        ReadText(margin, spec.margin);
    }
    return spec;
}

const NodeAttribute<RectTransform> rect("rect", [](RectTransform& rect, const FieldData& data) {
    const RectSpec spec = ReadRectSpec(data.Text());
    const Vec2& side = spec.alignment.side;
    const Vec2 anchorMin = side * (Vec2(1) - spec.part);
    const Vec2 offsetMin = spec.margin.min - anchorMin * spec.margin.Sum() - side * spec.length + spec.shift;
    Vec2 pivot = rect.Pivot();
    for (int axis : {0, 1}) {
        if (spec.fitsContent[axis]) pivot[axis] = side[axis];  // so that it grows away from its side
    }
    rect.SetPivot(pivot);
    rect.SetAnchors(anchorMin, anchorMin + spec.part);
    rect.SetOffsets(offsetMin, offsetMin - spec.part * spec.margin.Sum() + spec.length);
    SizeToContent::Set(rect.Object(), spec.fitsContent[0], spec.fitsContent[1]);
});

// Changes the pivot without moving the rectangle.
const NodeAttribute<RectTransform> pivot("pivot", [](RectTransform& rect, const FieldData& data) {
    const Vec2 min = rect.OffsetMin(), max = rect.OffsetMax();
    rect.SetPivot(data.As<Vec2>());
    rect.SetOffsets(min, max);
});

}  // namespace

}  // namespace Engine
