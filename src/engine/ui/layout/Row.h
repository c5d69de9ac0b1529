#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Base class of Row and Column.
class LinearLayout : public Layout {
public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing);

    void Fields(FieldReader& f) override;

protected:
    explicit LinearLayout(int axis) : axis_(axis) {}

private:
    SizeHint MeasureItems(int axis) const override;
    void Arrange(int axis) override;
    void ArrangeAlong(const std::vector<SceneObject*>& items);
    void ArrangeAcross(const std::vector<SceneObject*>& items);
    float SpacesBetween(const std::vector<SceneObject*>& items) const;

    const int axis_;
    float spacing_ = 0;
    bool stretch_[2] = {false, false};  // whether the children fill the available width and height
};

// Arranges children side by side, from the left: <node row="24">.
class Row final : public LinearLayout {
public:
    Row() : LinearLayout(0) {}
};

// Arranges children one below the other: <node column="24">.
class Column final : public LinearLayout {
public:
    Column() : LinearLayout(1) {}
};

}  // namespace Engine
