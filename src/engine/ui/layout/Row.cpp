#include "engine/ui/layout/Row.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/NodeAttribute.h"

namespace Engine {

ENGINE_COMPONENT(Row);
ENGINE_COMPONENT(Column);

void Line::SetSpacing(float spacing) {
    spacing_ = spacing;
    Changed(Object());
}

void Line::SetStretch(bool width, bool height) {
    stretch_[0] = width;
    stretch_[1] = height;
    Changed(Object());
}

void Line::Fields(FieldReader& f) {
    Layout::Fields(f);
    f("spacing", spacing_)("stretchWidth", stretch_[0])("stretchHeight", stretch_[1]);
}

float Line::SpacesBetween(const std::vector<SceneObject*>& items) const {
    return items.empty() ? 0 : spacing_ * static_cast<float>(items.size() - 1);
}

Extent Line::MeasureItems(int axis) const {
    const auto items = Items();
    Extent total;
    for (SceneObject* item : items) {
        const Extent extent = ExtentOf(*item, axis);
        const float stretch = std::max(total.stretch, extent.stretch);
        if (axis == axis_) {
            total = {total.min + extent.min, total.preferred + extent.preferred, stretch};
        } else {
            total = {std::max(total.min, extent.min), std::max(total.preferred, extent.preferred), stretch};
        }
    }
    const float around = Padding().Sum()[axis] + (axis == axis_ ? SpacesBetween(items) : 0);
    return {total.min + around, total.preferred + around, total.stretch};
}

void Line::Arrange(int axis) {
    if (axis == axis_) {
        ArrangeAlong(Items());
    } else {
        ArrangeAcross(Items());
    }
}

void Line::ArrangeAcross(const std::vector<SceneObject*>& items) {
    const int axis = 1 - axis_;
    const float room = AvailableSize(axis);
    for (SceneObject* item : items) {
        const Extent extent = ExtentOf(*item, axis);
        const bool grows = stretch_[axis] || extent.stretch > 0 || Stretches(*item, axis);
        const float size = std::max(extent.min, grows ? room : std::min(extent.preferred, room));
        Put(*item, axis, (room - size) * ShareBefore(axis), size);
    }
}

// With too little room, each gives up the same part of what it has beyond its least size.
void Line::ArrangeAlong(const std::vector<SceneObject*>& items) {
    std::vector<Extent> extents;
    Extent total;
    for (SceneObject* item : items) {
        Extent extent = ExtentOf(*item, axis_);
        if (stretch_[axis_]) extent.stretch = std::max(extent.stretch, 1.0f);
        total = {total.min + extent.min, total.preferred + extent.preferred, total.stretch + extent.stretch};
        extents.push_back(extent);
    }
    const float room = AvailableSize(axis_) - SpacesBetween(items);
    const float beyondLeast = total.preferred - total.min;
    const float kept = beyondLeast > 0 ? std::clamp((room - total.min) / beyondLeast, 0.0f, 1.0f) : 1;
    const float left = room - total.min - beyondLeast * kept;
    const float perShare = total.stretch > 0 ? std::max(left, 0.0f) / total.stretch : 0;

    float start = total.stretch > 0 ? 0 : left * ShareBefore(axis_);
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Extent& extent = extents[i];
        const float size = extent.min + (extent.preferred - extent.min) * kept + perShare * extent.stretch;
        Put(*items[i], axis_, start, size);
        start += size + spacing_;
    }
}

namespace {

// "24" apart, and where they stand: row="24 left"
void ReadLine(Line& line, const FieldData& data) {
    const auto [spacing, alignment] = SplitOnce(data.Text(), ' ');
    line.SetSpacing(RequireNumber<float>(spacing));
    if (alignment.empty()) return;
    Alignment read;
    ReadText(alignment, read);
    line.SetAlignment(read);
}

const NodeAttribute<Row> row("row", [](Row& row, const FieldData& data) { ReadLine(row, data); });
const NodeAttribute<Column> column("column", [](Column& column, const FieldData& data) { ReadLine(column, data); });

}  // namespace

}  // namespace Engine
