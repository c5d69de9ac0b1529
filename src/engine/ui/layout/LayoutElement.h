#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Overrides the size that its object wants in a layout. Negative values aren't used.
class LayoutElement final : public Component {
public:
    static constexpr bool NeedsRect = true;

    const Vec2& Preferred() const { return preferred_; }
    void SetPreferred(const Vec2& size);
    // The layout skips this object.
    bool IgnoresLayout() const { return ignoresLayout_; }

    bool HasSize(int axis) const { return minSize_[axis] >= 0 || preferred_[axis] >= 0; }
    SizeHint Apply(SizeHint hint, int axis) const;

    void Fields(FieldReader& f) override;

private:
    Vec2 minSize_{-1, -1}, preferred_{-1, -1};
    Vec2 stretch_{-1, -1};  // share of the remaining space, relative to other objects
    bool ignoresLayout_ = false;
};

}  // namespace Engine
