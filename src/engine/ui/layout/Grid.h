#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Its children stand in cells of one size: <node grid="180 240">. Row by row from the upper left; with a fixed number
// of rows, column by column.
class Grid final : public Layout {
public:
    const Vec2& Cell() const { return cell_; }
    void SetCell(const Vec2& size);
    const Vec2& Spacing() const { return spacing_; }
    void SetSpacing(const Vec2& spacing);
    // Zero is as many as there is room for. Only one of them can be fixed.
    void SetColumns(int count);
    void SetRows(int count);

    void Fields(FieldReader& f) override;

private:
    Extent MeasureItems(int axis) const override;
    void Arrange(int axis) override;
    // How many cells there are along an axis.
    int Count(int axis, int items) const;
    float Length(int axis, int count) const;

    Vec2 cell_{100, 100};
    Vec2 spacing_{0, 0};
    int columns_ = 0, rows_ = 0;
};

}  // namespace Engine
