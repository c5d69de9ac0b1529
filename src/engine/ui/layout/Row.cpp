/*
 * Lays out children in one line, with the same code for both directions: axis_ is 0 (x) for a row
 * and 1 (y) for a column. Along that axis the children's sizes add up, and across it the largest
 * one counts. MeasureItems reports what the children want together with padding and gaps, while
 * Arrange divides the space that is really available, one axis per call.
 */
#include "engine/ui/layout/Row.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/NodeAttribute.h"

namespace Engine {

ENGINE_COMPONENT(Row);
ENGINE_COMPONENT(Column);

void LinearLayout::SetSpacing(float spacing) {
    spacing_ = spacing;
    Invalidate(Object());
}

void LinearLayout::Fields(FieldReader& f) {
    Layout::Fields(f);
    f("spacing", spacing_)("stretchWidth", stretch_[0])("stretchHeight", stretch_[1]);
}

float LinearLayout::SpacesBetween(const std::vector<SceneObject*>& items) const {
    // Without the check, the unsigned size() - 1 would wrap around to a huge number for an empty
    // list. Three items with spacing 24 give 48.
    return items.empty() ? 0 : spacing_ * static_cast<float>(items.size() - 1);
}

SizeHint LinearLayout::MeasureItems(int axis) const {
    const auto items = Items();
    SizeHint total;
    for (SceneObject* item : items) {
        const SizeHint hint = SizeHintOf(*item, axis);
        const float stretch = std::max(total.stretch, hint.stretch);
        if (axis == axis_) {
            total = {total.min + hint.min, total.preferred + hint.preferred, stretch};
        } else {
            total = {std::max(total.min, hint.min), std::max(total.preferred, hint.preferred), stretch};
        }
    }
    // Padding counts on both axes, gaps only along the line: preferred widths 100 and 50 with
    // spacing 24 and 10 of padding on each side make a row prefer 194.
    const float around = Padding().Sum()[axis] + (axis == axis_ ? SpacesBetween(items) : 0);
    return {total.min + around, total.preferred + around, total.stretch};
}

void LinearLayout::Arrange(int axis) {
    if (axis == axis_) {
        ArrangeAlong(Items());
    } else {
        ArrangeAcross(Items());
    }
}

void LinearLayout::ArrangeAcross(const std::vector<SceneObject*>& items) {
    const int axis = 1 - axis_;
    const float space = AvailableSize(axis);
    for (SceneObject* item : items) {
        const SizeHint hint = SizeHintOf(*item, axis);
        const bool grows = stretch_[axis] || hint.stretch > 0 || Stretches(*item, axis);
        // The minimum wins even over the available space, so an item can overflow. The offset is
        // then negative: minimum 120 in a space of 100, centered, starts at -10.
        const float size = std::max(hint.min, grows ? space : std::min(hint.preferred, space));
        Put(*item, axis, (space - size) * StartAlignment(axis), size);
    }
}

// If there is too little space, all children shrink toward their minimum by the same part.
void LinearLayout::ArrangeAlong(const std::vector<SceneObject*>& items) {
    std::vector<SizeHint> hints;
    SizeHint total;
    for (SceneObject* item : items) {
        SizeHint hint = SizeHintOf(*item, axis_);
        // Gives every child a share of the spare space, but keeps larger weights of their own.
        if (stretch_[axis_]) hint.stretch = std::max(hint.stretch, 1.0f);
        total = {total.min + hint.min, total.preferred + hint.preferred, total.stretch + hint.stretch};
        hints.push_back(hint);
    }
    const float space = AvailableSize(axis_) - SpacesBetween(items);
    const float shrinkable = total.preferred - total.min;
    // The part of the range from minimum to preferred size that each child keeps. With minimums 50
    // and 50, preferred sizes 100 and 200 and space 200, it is 0.5, so the sizes are 75 and 125.
    // Children that can't shrink would cause a division by zero, hence the 1.
    const float keptPart = shrinkable > 0 ? std::clamp((space - total.min) / shrinkable, 0.0f, 1.0f) : 1;
    const float left = space - total.min - shrinkable * keptPart;
    const float perStretch = total.stretch > 0 ? std::max(left, 0.0f) / total.stretch : 0;

    // Stretching children use up the spare space, so alignment matters only without them. If even
    // the minimums don't fit, left is negative and alignment decides which side overflows.
    float start = total.stretch > 0 ? 0 : left * StartAlignment(axis_);
    for (std::size_t i = 0; i < items.size(); ++i) {
        const SizeHint& hint = hints[i];
        const float size = hint.min + (hint.preferred - hint.min) * keptPart + perStretch * hint.stretch;
        Put(*items[i], axis_, start, size);
        start += size + spacing_;
    }
}

namespace {

// Reads spacing and alignment: row="24 left"
void ReadSpacingAndAlignment(LinearLayout& line, const FieldData& data) {
    const auto [spacing, alignment] = SplitOnce(data.Text(), ' ');
    line.SetSpacing(RequireNumber<float>(spacing));
    if (alignment.empty()) return;
    Alignment read;
    // An unknown word throws here, before the alignment changes, but the spacing has been set by
    // then.
    ReadText(alignment, read);
    line.SetAlignment(read);
}

const NodeAttribute<Row> row("row", [](Row& row, const FieldData& data) { ReadSpacingAndAlignment(row, data); });
const NodeAttribute<Column> column("column", [](Column& column, const FieldData& data) {
    ReadSpacingAndAlignment(column, data);
});

}  // namespace

}  // namespace Engine
