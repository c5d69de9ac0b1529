/*
 * Places the items of a layout in equal cells, line by line. Count decides how many columns and
 * rows there are, Length turns such a count into a size, and both MeasureItems and Arrange build
 * on them, so the wanted size matches the arranged one. A fixed number of rows takes precedence
 * over columns.
 */
#include "engine/ui/layout/Grid.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/NodeAttribute.h"

namespace Engine {

ENGINE_COMPONENT(Grid);

namespace {

// Needs a positive b. 7 items in 3 columns give (7 + 2) / 3 = 3 rows.
int DivideRoundingUp(int a, int b) { return (a + b - 1) / b; }

const NodeAttribute<Grid> grid("grid", [](Grid& grid, const FieldData& data) { grid.SetCell(data.As<Vec2>()); });

}  // namespace

void Grid::SetCell(const Vec2& size) {
    cell_ = size;
    Invalidate(Object());
}

void Grid::SetSpacing(const Vec2& spacing) {
    spacing_ = spacing;
    Invalidate(Object());
}

void Grid::SetColumns(int count) {
    columns_ = count;
    // Count looks at rows_ first, so a remaining value would override the columns.
    rows_ = 0;
    Invalidate(Object());
}

void Grid::Fields(FieldReader& f) {
    Layout::Fields(f);
    f("cell", cell_)("spacing", spacing_)("columns", columns_)("rows", rows_);
}

int Grid::Count(int axis, int items) const {
    if (rows_ > 0) return axis == 1 ? rows_ : DivideRoundingUp(items, rows_);
    // The last column has no spacing after it, so one is added to the width: 430 with cells of 100
    // and spacing 10 gives 440 / 110 = 4.
    const int fitting = ToInt((AvailableSize(0) + spacing_.x) / (cell_.x + spacing_.x));
    const int columns = columns_ > 0 ? columns_ : std::max(fitting, 1);
    return axis == 0 ? columns : DivideRoundingUp(items, columns);
}

float Grid::Length(int axis, int count) const {
    return std::max(static_cast<float>(count) * (cell_[axis] + spacing_[axis]) - spacing_[axis], 0.0f);
}

SizeHint Grid::MeasureItems(int axis) const {
    const int items = static_cast<int>(Items().size());
    const float padding = Padding().Sum()[axis];
    // The width isn't known yet, so anything from one column to a single row with all items is
    // acceptable.
    if (axis == 0 && rows_ <= 0 && columns_ <= 0) return {Length(0, 1) + padding, Length(0, items) + padding};
    const float length = Length(axis, Count(axis, items)) + padding;
    return {length, length};
}

void Grid::Arrange(int axis) {
    const auto items = Items();
    const int count = static_cast<int>(items.size());
    const int firstAxis = rows_ > 0 ? 1 : 0;  // which is filled first
    const int inLine = Count(firstAxis, count);
    // Two items in four fixed columns are aligned as a block of two, without the empty cells.
    const float length = Length(axis, std::min(Count(axis, count), count));
    const float start = (AvailableSize(axis) - length) * StartAlignment(axis);
    for (int i = 0; i < count; ++i) {
        const int cell = axis == firstAxis ? i % inLine : i / inLine;
        Put(*items[i], axis, start + static_cast<float>(cell) * (cell_[axis] + spacing_[axis]), cell_[axis]);
    }
}

}  // namespace Engine
