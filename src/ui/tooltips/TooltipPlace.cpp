/*
 * Scales a tooltip, centres it on its control as far as the screen edges allow, and moves and
 * flips its tail to match. The layout is arranged first, because the position is computed from the
 * resulting size.
 */
#include "ui/tooltips/TooltipPlace.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/UIScaler.h"

namespace Qarn::UI {

using namespace Engine;

void PlaceTooltip(RectTransform& tooltip, const RectTransform& control) {
    constexpr float Margin = 24;      // to the edges of the screen
    constexpr float TailHeight = 34;  // between the tooltip and the control
    constexpr float TailMargin = 80;  // between the tail and the corners of the tooltip
    SceneObject& object = tooltip.Object();
    Layout::ArrangeNow(object);
    const float scale = UIScaler::ScaleFactor();
    object.SetLocalScale({scale, scale, 1});

    const Rect screen = Canvas::Area(), target = control.WorldBounds();
    const Vec2 half = tooltip.Size() * scale * 0.5f;
    const float gap = TailHeight * scale;
    const bool isAbove = target.max.y + gap + 2 * half.y + Margin <= screen.max.y;
    const float x = std::clamp(target.Center().x, screen.min.x + half.x + Margin, screen.max.x - half.x - Margin);
    const float y =
        std::max(isAbove ? target.max.y + gap + half.y : target.min.y - gap - half.y, screen.min.y + half.y + Margin);
    object.SetPosition({x, y, 0});

    SceneObject* tail = object.Find("Tail");
    if (!tail) return;
    // The tail moves in unscaled units and stops short of the corners. At scale 1, with a 400 wide
    // tooltip on a screen from 0 to 1000 and a control centred at 950, x is 776; the tail would
    // need 174 but stops at 120. A narrow tooltip gets a reach of 0, which keeps the clamp valid.
    const float reach = std::max(half.x / scale - TailMargin, 0.0f);
    const float offset = std::clamp((target.Center().x - x) / scale, -reach, reach);
    auto& rect = tail->GetRectTransform();
    rect.SetAnchors({0.5f, isAbove ? 0 : 1}, {0.5f, isAbove ? 0 : 1});
    rect.SetAnchoredPosition({offset, isAbove ? rect.AnchoredPosition().y : -rect.AnchoredPosition().y});
    tail->SetLocalScale({1, isAbove ? 1 : -1, 1});
}

}  // namespace Qarn::UI
