#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Tells the layout that its object stands in how large it has to be. What is below zero goes by the object itself.
class LayoutElement final : public Component {
public:
    static constexpr bool NeedsRect = true;

    const Vec2& MinSize() const { return minSize_; }
    void SetMinSize(const Vec2& size);
    const Vec2& Preferred() const { return preferred_; }
    void SetPreferred(const Vec2& size);
    // Its share of the room that is left over, compared to that of its neighbours.
    const Vec2& Stretch() const { return stretch_; }
    void SetStretch(const Vec2& shares);
    // The layout takes no notice of it.
    bool IgnoresLayout() const { return ignoresLayout_; }
    void SetIgnoresLayout(bool ignoreLayout);

    bool HasSize(int axis) const { return minSize_[axis] >= 0 || preferred_[axis] >= 0; }
    Extent Correct(Extent extent, int axis) const;

    void Fields(FieldReader& f) override;

private:
    Vec2 minSize_{-1, -1}, preferred_{-1, -1}, stretch_{-1, -1};
    bool ignoresLayout_ = false;
};

}  // namespace Engine
