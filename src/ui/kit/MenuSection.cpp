#include "ui/kit/MenuSection.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/SizeToContent.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(MenuSection);

SceneObject& MenuSection::ItemsParent() const { return itemsScrollView_->Content().Object(); }

// Items that were just added have no positions until they are arranged. An item that is nearly there isn't animated.
void MenuSection::FocusOn(const RectTransform& item, bool center, bool animate) {
    focusItem_ = &item;
    centerFocus_ = center;
    Layout::ArrangeNow(Object());
    FitItems();
    HandleFocus(0, animate ? item.Size().x / 2 : std::numeric_limits<float>::infinity());
}

void MenuSection::OnUpdate(float dt) {
    constexpr float Tolerance = 5;
    FitItems();
    if (itemsScrollView_->IsDragged()) focusItem_ = nullptr;
    if (focusItem_) HandleFocus(dt, Tolerance);
    DrawGroups();
}

// Moves by a part of the distance in each frame, until the item is nearly there.
void MenuSection::HandleFocus(float dt, float tolerance) {
    constexpr float FOCUS_DELTA_TIME_RELATIVE_SPEED = 6;
    ScrollView& scroll = *itemsScrollView_;
    const float width = scroll.Viewport().Size().x, range = scroll.Content().Size().x - width;
    const float left = focusItem_->AnchoredPosition().x - (centerFocus_ ? width : focusItem_->Size().x) / 2;
    const float target = range > 0 ? std::clamp(left / range, 0.0f, 1.0f) : 0;
    const float distance = target - scroll.Position().x;
    const bool isDone = std::abs(distance) * range <= tolerance;
    const float part = isDone ? 1 : std::min(FOCUS_DELTA_TIME_RELATIVE_SPEED * dt, 1.0f);
    scroll.SetPosition({scroll.Position().x + distance * part, scroll.Position().y});
    if (isDone) focusItem_ = nullptr;
}

// A row that is narrower than the page fills it and doesn't scroll.
void MenuSection::FitItems() {
    if (!isScrollable_) return;
    ScrollView& scroll = *itemsScrollView_;
    SceneObject& items = ItemsParent();
    const bool scrolls = items.Require<Layout>().Measure(0).preferred >= scroll.Viewport().Size().x;
    if (scrolls == scroll.IsEnabled()) return;
    scroll.SetEnabled(scrolls);
    SizeToContent::Set(items, scrolls, false);
    auto& rect = items.GetRectTransform();
    rect.SetAnchors({0, 0}, {scrolls ? 0 : 1, 1});
    rect.SetOffsets({0, 0}, {0, 0});
    Layout::ArrangeNow(items);
    if (scrolls) scroll.SetPosition({0, 0});
}

// --- Groups

std::vector<Toggle*> MenuSection::GroupTabs() const {
    return groups_ ? groups_->GetAllInChildren<Toggle>(Search::All) : std::vector<Toggle*>();
}

void MenuSection::OnCreate() {
    const std::vector<Toggle*> tabs = GroupTabs();
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->Changed.Add(this, [this, i](bool isOn) {
            const bool isTap = isOn && i < firstItems_.size() && i != GroupInView();
            // In the middle, the first item of all leaves the row at its beginning.
            if (isTap && firstItems_[i]) FocusOn(*firstItems_[i], i == 0);
        });
    }
}

void MenuSection::SetGroups(std::vector<const RectTransform*> firstItems) {
    firstItems_.assign(firstItems.begin(), firstItems.end());
}

// From the first group at the beginning of the row to the last one at its end.
std::size_t MenuSection::GroupInView() const {
    const float position = itemsScrollView_->Position().x * itemsScrollView_->Content().Size().x;
    std::size_t shown = 0;
    for (std::size_t i = 0; i < firstItems_.size(); ++i) {
        const RectTransform* item = firstItems_[i].Get();
        if (item && item->AnchoredPosition().x - item->Size().x / 2 <= position) shown = i;
    }
    return shown;
}

void MenuSection::DrawGroups() {
    const std::vector<Toggle*> tabs = GroupTabs();
    if (tabs.empty()) return;
    const auto hasItems = [](const auto& item) { return bool(item); };
    groups_->SetActive(itemsScrollView_->IsEnabled() && std::ranges::count_if(firstItems_, hasItems) > 1);
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->Object().SetActive(i < firstItems_.size() && firstItems_[i]);
    }
    if (!focusItem_) tabs[GroupInView()]->SetOn(true);
}

void MenuSection::Fields(FieldReader& f) {
    f("itemsScrollView", itemsScrollView_)("isScrollable", isScrollable_)("groups", groups_);
}

}  // namespace Qarn
