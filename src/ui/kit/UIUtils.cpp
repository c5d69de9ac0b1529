/*
 * Computes scroll positions from 0 to 1 that bring an item to the middle of the viewport, and
 * switches a button's waiting state.
 */
#include "ui/kit/UIUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"

namespace Qarn {

void UIUtils::VerticalScrollRectFocusItem(Engine::ScrollView& list, const Engine::RectTransform& item,
                                          float headerOffset) {
    const float height = list.Viewport().Size().y, range = list.Content().Size().y - height;
    // With a viewport of 600, content of 1600 and an item at -800, the offset is 800 - 300 = 500
    // of a range of 1000, so the position is 0.5.
    const float offset = std::abs(item.AnchoredPosition().y) + headerOffset - height / 2;
    const float fromTop = range > 0 ? std::clamp(offset / range, 0.0f, 1.0f) : 0;
    // The vertical position counts from the bottom, with 1 at the top, so the share is turned
    // round.
    list.SetPosition({list.Position().x, 1 - fromTop});
}

void UIUtils::HorizontalScrollRectFocusItem(Engine::ScrollView& row, const Engine::RectTransform& item) {
    const float width = row.Viewport().Size().x, range = row.Content().Size().x - width;
    if (range <= 0) return;  // all items are in view
    // Items in the first half of the viewport's width give a negative value, which the clamp turns
    // into the row's start.
    const float hidden = item.AnchoredPosition().x - width / 2;
    row.SetPosition({std::clamp(hidden / range, 0.0f, 1.0f), row.Position().y});
}

void UIUtils::SetWaiting(Engine::Button& button, bool isWaiting) {
    button.SetInteractable(!isWaiting);
    // The empty sprite takes the hourglass away again.
    button.Part<Engine::Image>("Icon").SetOverrideSprite(isWaiting ? Engine::Sprite::Find("ui/hourglass_half")
                                                                   : Engine::Sprite());
}

}  // namespace Qarn
