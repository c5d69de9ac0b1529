/*
 * Each frame, scales an object down so that it fits its parent's width less a margin on both
 * sides.
 */
#include "ui/ShrinkToFit.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

ENGINE_COMPONENT(ShrinkToFit);

void ShrinkToFit::OnLateUpdate(float) {
    const float width = Object().GetRectTransform().Rect().Size().x;
    const float space = Object().Parent()->GetRectTransform().Rect().Size().x - 2 * margin_;
    // A width of 500 in a space of 400 gives 0.8. The inner 1 prevents a division by zero, the
    // outer one any enlargement.
    Object().SetLocalScale(Engine::Vec3(std::min(space / std::max(width, 1.0f), 1.0f)));
}

void ShrinkToFit::Fields(Engine::FieldReader& f) { f("margin", margin_); }

}  // namespace Qarn
