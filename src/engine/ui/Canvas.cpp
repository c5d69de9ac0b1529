/*
 * Gives the screen-sized area of canvases and lets groups fade, clip or block their children. Each
 * override adds its own condition or effect and leaves the children themselves to TreeGroup.
 */
#include "engine/ui/Canvas.h"

#include "engine/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(Canvas);
ENGINE_COMPONENT(CanvasGroup);
ENGINE_COMPONENT(RectMask);

Rect Canvas::Area() {
    // A screen of 2000 by 1000 gives 3072 by 1536, from (-1536, -768) to (1536, 768).
    const Vec2 size{Height * Screen::Size().x / Screen::Size().y, Height};
    return {size * -0.5f, size * 0.5f};
}

void CanvasGroup::Draw(Painter& painter) {
    if (alpha_ <= 0) return;
    const std::size_t start = painter.VertexCount();
    TreeGroup::Draw(painter);
    // Fades just the vertices that TreeGroup::Draw has added since start.
    painter.Fade(start, alpha_);
}

SceneObject* CanvasGroup::HitTest(const HitQuery& query) { return takesTouches_ ? TreeGroup::HitTest(query) : nullptr; }

Renderer* CanvasGroup::FindCover(const CoverQuery& query) {
    return alpha_ >= 1 ? TreeGroup::FindCover(query) : nullptr;
}

void CanvasGroup::Fields(FieldReader& f) {
    TreeGroup::Fields(f);
    f("alpha", alpha_)("interactable", interactable_)("takesTouches", takesTouches_);
}

void RectMask::Draw(Painter& painter) {
    painter.PushClip(Object().GetRectTransform().WorldBounds());
    TreeGroup::Draw(painter);
    painter.PopClip();
}

SceneObject* RectMask::HitTest(const HitQuery& query) {
    return Object().GetRectTransform().ContainsPoint(query.point) ? TreeGroup::HitTest(query) : nullptr;
}

Renderer* RectMask::FindCover(const CoverQuery& query) {
    const Rect bounds = Object().GetRectTransform().WorldBounds();
    // The intersection equals the area only if the mask contains all of it; otherwise clipping
    // could leave a part uncovered.
    return bounds.Intersection(query.area) == query.area ? TreeGroup::FindCover(query) : nullptr;
}

}  // namespace Engine
