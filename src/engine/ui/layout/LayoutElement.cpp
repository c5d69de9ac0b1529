#include "engine/ui/layout/LayoutElement.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(LayoutElement);

void LayoutElement::SetLeast(const Vec2& size) {
    least_ = size;
    Layout::Changed(Object());
}

void LayoutElement::SetPreferred(const Vec2& size) {
    preferred_ = size;
    Layout::Changed(Object());
}

void LayoutElement::SetGrowth(const Vec2& shares) {
    growth_ = shares;
    Layout::Changed(Object());
}

void LayoutElement::SetStandsApart(bool standsApart) {
    standsApart_ = standsApart;
    Layout::Changed(Object());
}

Extent LayoutElement::Correct(Extent extent, int axis) const {
    if (least_[axis] >= 0) extent.least = least_[axis];
    if (preferred_[axis] >= 0) extent.preferred = preferred_[axis];
    if (growth_[axis] >= 0) extent.growth = growth_[axis];
    extent.preferred = std::max(extent.preferred, extent.least);
    return extent;
}

void LayoutElement::Fields(FieldReader& f) {
    f("leastWidth", least_.x)("leastHeight", least_.y)("width", preferred_.x)("height", preferred_.y);
    f("growWidth", growth_.x)("growHeight", growth_.y)("standsApart", standsApart_);
}

}  // namespace Engine
