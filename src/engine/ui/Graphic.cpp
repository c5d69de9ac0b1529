#include "engine/ui/Graphic.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(TouchArea);

SceneObject* Graphic::HitTest(const Vec2& point, LayerMask) {
    return takesTouches_ && Object().GetRectTransform().ContainsPoint(point) ? &Object() : nullptr;
}

void TouchArea::Ensure(SceneObject& object) {
    if (!object.Get<Graphic>()) object.Add<TouchArea>();
}

void Graphic::Fields(FieldReader& f) {
    Renderer::Fields(f);
    f("color", color_)("takesTouches", takesTouches_);
}

}  // namespace Engine
