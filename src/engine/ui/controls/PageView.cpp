/*
 * Lays out the active children of the content side by side, each as wide as the viewport, and lets
 * the scrolling come to rest only at a page. GoTo and dragging set turning_, and OffsetToRest then
 * tells the inertia of ScrollView where to pull the content. OnLateUpdate ends the turn on
 * arrival. ShowPage skips all this and places the content at once.
 */
#include "engine/ui/controls/PageView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"

namespace Engine {

ENGINE_COMPONENT(PageView);

void PageView::OnCreate() {
    if (previous_) previous_->Clicked.Add(this, &PageView::GoToPrevious);
    if (next_) next_->Clicked.Add(this, &PageView::GoToNext);
}

namespace {

bool IsPage(const std::unique_ptr<SceneObject>& child) { return child->IsActiveSelf() && !child->IsDestroyed(); }

}  // namespace

std::vector<SceneObject*> PageView::Pages() const {
    std::vector<SceneObject*> pages;
    if (!content_) return pages;
    for (auto& child : Content().Object().Children()) {
        if (IsPage(child)) pages.push_back(child.get());
    }
    return pages;
}

int PageView::PageCount() const {
    return content_ ? static_cast<int>(std::ranges::count_if(Content().Object().Children(), IsPage)) : 0;
}

// Without pages the upper limit would be -1, but std::clamp needs one that isn't below the lower
// limit.
int PageView::Clamped(int page) const { return std::clamp(page, 0, std::max(PageCount() - 1, 0)); }

void PageView::GoTo(int page) {
    page = Clamped(page);
    // Going to the current page still begins a turn, which OnLateUpdate ends, but it doesn't raise
    // PageChanged.
    if (!std::exchange(turning_, true)) TurnBegan();
    if (std::exchange(page_, page) == page) return;
    ShowDot();
    PageChanged(page);
}

void PageView::ShowPage(int page) {
    page_ = Clamped(page);
    // Has to be cleared before Arrange, which moves the content to the page only if no turn is
    // running.
    turning_ = false;
    Arrange();
}

void PageView::AddPage(SceneObject& page) {
    page.SetParent(&Content().Object(), Keep::Local);
    Arrange();
}

std::vector<SceneObject*> PageView::RemoveAllPages() {
    std::vector<SceneObject*> pages = Pages();
    for (SceneObject* page : pages) page->SetParent(nullptr, Keep::Local);
    ShowPage(0);
    return pages;
}

void PageView::Arrange() {
    if (!content_) return;
    const std::vector<SceneObject*> pages = Pages();
    arrangedPages_ = static_cast<int>(pages.size());
    arrangedSize_ = Viewport().Size();
    // Three pages in a view 800 wide give a length of 2400, with pages starting at 0, 800 and
    // 1600.
    Content().SetLength(0, arrangedSize_.x * static_cast<float>(pages.size()));
    float start = 0;
    for (SceneObject* page : pages) {
        page->EnsureRectTransform().PutAt(0, start, arrangedSize_.x);
        page->EnsureRectTransform().PutAt(1, 0, Content().Size().y);
        start += arrangedSize_.x;
    }
    if (!turning_) MoveContent(OffsetToRest());
    ShowDot();
}

void PageView::ShowDot() const {
    if (!dots_) return;
    int page = 0;
    for (Toggle* dot : dots_->GetAllInChildren<Toggle>()) dot->SetOn(page++ == page_);
}

Vec2 PageView::OffsetToRest() const {
    const Rect& view = Viewport().Rect();
    // Where the content's left edge should be, minus where it is.
    return {view.min.x - static_cast<float>(page_) * view.Size().x - Area().min.x, 0};
}

void PageView::OnDragBegin() {
    DragBegan();
    if (!std::exchange(turning_, true)) TurnBegan();
}

// Goes to the nearest page. A short but quick swipe goes to the next one.
void PageView::OnDragEnd() {
    const float width = Viewport().Size().x;
    // If page 1 has been pulled 500 to the left in a view 800 wide, the offset is 500, and 1 + 500
    // / 800 = 1.625 rounds to page 2.
    const int nearest = ToInt(std::round(static_cast<float>(page_) + OffsetToRest().x / width));
    // A swipe has to be faster than half a view width per second. Content moving left, with
    // negative velocity, leads to the next page.
    const bool isSwipe = nearest == page_ && std::abs(velocity_.x) > width / 2;
    GoTo(!isSwipe ? nearest : velocity_.x < 0 ? page_ + 1 : page_ - 1);
}

void PageView::OnLateUpdate(float dt) {
    // Catches pages that were added, removed or deactivated without a call to this class, and a
    // resized view.
    if (PageCount() != arrangedPages_ || Viewport().Size() != arrangedSize_) {
        page_ = Clamped(page_);
        Arrange();
    }
    ScrollView::OnLateUpdate(dt);
    if (turning_ && !IsDragged() && std::abs(OffsetToRest().x) < 0.5f) {
        turning_ = false;
        TurnEnded(page_);
    }
}

void PageView::Fields(FieldReader& f) {
    ScrollView::Fields(f);
    f("previous", previous_)("next", next_)("dots", dots_);
}

}  // namespace Engine
