/*
 * Tests touches against a graphic's rectangle in its local space, and gives objects without a
 * graphic an invisible one to be touched.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(TouchArea);

SceneObject* Graphic::HitTest(const HitQuery& query) {
    if (!takesTouches_) return nullptr;
    Rect area = Object().GetRectTransform().Rect();
    if (query.nearControls) {
        // With a minimum of 80, an area of 100 by 40 gets a margin of (0, 20) and becomes 100 by
        // 80.
        const Vec2 margin = glm::max(Vec2(minTouchSize_) - area.Size(), 0.0f) / 2.0f;
        area = {area.min - margin, area.max + margin};
    }
    return area.Contains(Object().ToLocal(Vec3(query.point, 0))) ? &Object() : nullptr;
}

Graphic& TouchArea::Ensure(SceneObject& object) {
    auto* graphic = object.Get<Graphic>();
    return graphic ? *graphic : object.Add<TouchArea>();
}

void Graphic::Fields(FieldReader& f) {
    Renderer::Fields(f);
    f("color", color_)("takesTouches", takesTouches_);
}

}  // namespace Engine
