#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Arranges children in cells of one size: <node grid="180 240">. Fills rows from the upper left; with a fixed number of
// rows, it fills columns.
class Grid final : public Layout {
public:
    const Vec2& Cell() const { return cell_; }
    void SetCell(const Vec2& size);
    const Vec2& Spacing() const { return spacing_; }
    void SetSpacing(const Vec2& spacing);
    // 0 fits as many as there is space for.
    void SetColumns(int count);

    void Fields(FieldReader& f) override;

private:
    SizeHint MeasureItems(int axis) const override;
    void Arrange(int axis) override;
    // Number of cells along an axis.
    int Count(int axis, int items) const;
    float Length(int axis, int count) const;

    Vec2 cell_{100, 100};
    Vec2 spacing_{0, 0};
    int columns_ = 0, rows_ = 0;
};

}  // namespace Engine
