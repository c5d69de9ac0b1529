/*
 * Frames an object of the UI with four parts, whose anchors are fractions of the canvas. The frame
 * is computed anew in each update, so it follows an object that moves, and disappears with one
 * that is inactive or gone.
 */
#include "screens/tutorial/UITouchBlocker.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

ENGINE_COMPONENT(UITouchBlocker);

using Engine::RectTransform, Engine::Vec2;

void UITouchBlocker::SetTouchableArea(const Engine::SceneObject& touchableArea) {
    touchableArea_ = &touchableArea.GetRectTransform();
    // Places the frame at once instead of leaving the old one until the next update.
    OnUpdate(0);
}

// Without the object there is nothing that could still be touched, so everything can.
void UITouchBlocker::OnUpdate(float) {
    const bool isThere = touchableArea_ && touchableArea_->Object().IsActive();
    for (const char* side : {"Top", "Bottom", "Left", "Right"}) Part(side).SetActive(isThere);
    if (!isThere) return;
    const Engine::Rect screen = Engine::Canvas::Area(), area = touchableArea_->WorldBounds();
    // On a canvas from 0 to 1000, an area from 400 to 600 gives 0.4 and 0.6.
    const Vec2 min = (area.min - screen.min) / screen.Size(), max = (area.max - screen.min) / screen.Size();
    Part<RectTransform>("Top").SetAnchors({0, max.y}, {1, 1});
    Part<RectTransform>("Bottom").SetAnchors({0, 0}, {1, min.y});
    // The sides only fill the height between Top and Bottom, so the parts don't overlap at the
    // corners.
    Part<RectTransform>("Left").SetAnchors({0, min.y}, {min.x, max.y});
    Part<RectTransform>("Right").SetAnchors({max.x, min.y}, {1, max.y});
}

}  // namespace Qarn
