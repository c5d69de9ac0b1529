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

// The short form of a rectangle: rect="top left 100 80 margin 20 at 0 -5"
namespace Engine {

namespace {

// How large it is along each axis: so many units, and a part of what the parent has.
struct Form {
    Alignment alignment;
    Vec2 units{0, 0}, part{1, 1};
    bool fitsContent[2] = {false, false};
    Edges margin;
    Vec2 shift{0, 0};

    void SetLength(int axis, std::string_view word) {
        units[axis] = part[axis] = 0;
        fitsContent[axis] = word == "auto";
        if (fitsContent[axis]) return;
        const bool isPart = word.ends_with('%');
        const auto number = ParseNumber<float>(isPart ? word.substr(0, word.size() - 1) : word);
        if (!number) throw std::invalid_argument(fmt::format("'{}' is neither a side nor a length", word));
        (isPart ? part : units)[axis] = isPart ? *number / 100 : *number;
    }
};

void ReadAlignmentAndSize(std::string_view text, Form& form) {
    std::vector<std::string_view> lengths;
    for (std::string_view word : WordsOf(text)) {
        if (!ReadSide(word, form.alignment)) lengths.push_back(word);
    }
    if (lengths.empty() || lengths.size() > 2) {
        throw std::invalid_argument(fmt::format("'{}' should say how large: \"center 300 80\"", text));
    }
    const bool onSide[2] = {form.alignment.side.x != 0.5f, form.alignment.side.y != 0.5f};
    for (int axis : {0, 1}) {
        const bool stretches = lengths.size() == 1 && onSide[1 - axis] && !onSide[axis];
        if (!stretches) form.SetLength(axis, lengths.size() == 1 ? lengths[0] : lengths[axis]);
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
    if (const auto shift = TakeFrom(" at ", text); !shift.empty()) ReadText(shift, form.shift);
    if (const auto margin = TakeFrom(" margin ", text); !margin.empty()) ReadText(margin, form.margin);
    if (!text.starts_with("fill")) {
        ReadAlignmentAndSize(text, form);
    } else if (const auto margin = Trim(text.substr(4)); !margin.empty()) {
        ReadText(margin, form.margin);
    }
    return form;
}

const NodeAttribute<RectTransform> rect("rect", [](RectTransform& rect, const FieldData& data) {
    const Form form = ReadForm(data.Text());
    const Vec2& side = form.alignment.side;
    const Vec2 anchorMin = side * (Vec2(1) - form.part);
    const Vec2 offsetMin = form.margin.min - anchorMin * form.margin.Sum() - side * form.units + form.shift;
    Vec2 pivot = rect.Pivot();
    for (int axis : {0, 1}) {
        if (form.fitsContent[axis]) pivot[axis] = side[axis];  // it grows away from its side
    }
    rect.SetPivot(pivot);
    rect.SetAnchors(anchorMin, anchorMin + form.part);
    rect.SetOffsets(offsetMin, offsetMin - form.part * form.margin.Sum() + form.units);
    SizeToContent::Set(rect.Object(), form.fitsContent[0], form.fitsContent[1]);
});

// Around another point than the middle: the rectangle stays where it is.
const NodeAttribute<RectTransform> pivot("pivot", [](RectTransform& rect, const FieldData& data) {
    const Vec2 min = rect.OffsetMin(), max = rect.OffsetMax();
    rect.SetPivot(data.As<Vec2>());
    rect.SetOffsets(min, max);
});

}  // namespace

}  // namespace Engine
