#pragma once

#include <vector>

#include "engine/ui/controls/ScrollView.h"

namespace Engine {

class Button;

// Shows one page at a time. Swiping goes to the next or previous one. Each active child of the content is a page.
class PageView final : public ScrollView {
public:
    Event<> DragBegan;
    Event<int> PageChanged;  // when it starts to move to another page
    Event<> TurnBegan;       // when it starts to move, also by dragging
    Event<int> TurnEnded;    // when it has stopped at a page

    PageView() { SetVertical(false); }

    int Page() const { return page_; }
    int PageCount() const;
    // Scrolls to a page. The number is clamped.
    void GoTo(int page);
    void GoToNext() { GoTo(page_ + 1); }
    void GoToPrevious() { GoTo(page_ - 1); }
    // Shows a page immediately and without raising events.
    void ShowPage(int page);

    void AddPage(SceneObject& page);
    // Returns the pages, which have no parent then. The caller has to destroy or reuse them.
    std::vector<SceneObject*> RemoveAllPages();

    void OnCreate() override;
    void OnLateUpdate(float dt) override;
    void Fields(FieldReader& f) override;

private:
    void OnDragBegin() override;
    void OnDragEnd() override;
    Vec2 OffsetToRest() const override;

    std::vector<SceneObject*> Pages() const;
    void Arrange();
    void ShowDot() const;
    int Clamped(int page) const;

    Ref<Button> previous_, next_;
    Ref<SceneObject> dots_;  // parent of one toggle for each page, which is on for the current one
    int page_ = 0;
    bool turning_ = false;
    int arrangedPages_ = 0;  // number of pages and size of the view at the last Arrange
    Vec2 arrangedSize_{0, 0};
};

}  // namespace Engine
