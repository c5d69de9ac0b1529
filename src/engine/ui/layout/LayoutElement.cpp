/*
 * Replaces single parts of the measured size hint with the values set for an object.
 * Layout::SizeHintOf calls Apply last, so these values win over content and own size.
 */
#include "engine/ui/layout/LayoutElement.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(LayoutElement);

void LayoutElement::SetPreferred(const Vec2& size) {
    preferred_ = size;
    Layout::Invalidate(Object());
}

SizeHint LayoutElement::Apply(SizeHint hint, int axis) const {
    if (minSize_[axis] >= 0) hint.min = minSize_[axis];
    if (preferred_[axis] >= 0) hint.preferred = preferred_[axis];
    if (stretch_[axis] >= 0) hint.stretch = stretch_[axis];
    // The minimum wins: a minimum of 120 with a preferred 80 gives 120 for both.
    hint.preferred = std::max(hint.preferred, hint.min);
    return hint;
}

void LayoutElement::Fields(FieldReader& f) {
    f("minWidth", minSize_.x)("minHeight", minSize_.y)("width", preferred_.x)("height", preferred_.y);
    f("stretchWidth", stretch_.x)("stretchHeight", stretch_.y)("ignoreLayout", ignoresLayout_);
}

}  // namespace Engine
