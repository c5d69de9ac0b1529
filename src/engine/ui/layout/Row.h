#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Base of Row and Column.
class Line : public Layout {
public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing);
    // Whether the children share all the room that there is, instead of having the sizes that they prefer.
    void SetStretch(bool width, bool height);

    void Fields(FieldReader& f) override;

protected:
    explicit Line(int axis) : axis_(axis) {}

private:
    Extent MeasureItems(int axis) const override;
    void Arrange(int axis) override;
    void ArrangeAlong(const std::vector<SceneObject*>& items);
    void ArrangeAcross(const std::vector<SceneObject*>& items);
    float SpacesBetween(const std::vector<SceneObject*>& items) const;

    const int axis_;
    float spacing_ = 0;
    bool stretch_[2] = {false, false};
};

// Its children stand side by side, the first one at the left: <node row="24">.
class Row final : public Line {
public:
    Row() : Line(0) {}
};

// Its children stand one below the other: <node column="24">.
class Column final : public Line {
public:
    Column() : Line(1) {}
};

}  // namespace Engine
