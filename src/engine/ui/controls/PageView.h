#pragma once

#include <vector>

#include "engine/ui/controls/ScrollView.h"

namespace Engine {

class Button;

// Shows one page at a time; a swipe turns to the next. The active children of its content are the pages, side by side,
// each as large as the view.
class PageView final : public ScrollView {
public:
    Event<> DragBegan;
    Event<int> PageChanged;  // as soon as it begins to turn to another page
    Event<> TurnBegan;       // also when a finger only begins to pull
    Event<int> TurnEnded;    // the page has come to rest

    PageView() { SetVertical(false); }

    int Page() const { return page_; }
    int PageCount() const { return static_cast<int>(Pages().size()); }
    // Turns there; beyond the ends means the first or the last page.
    void GoTo(int page);
    void GoToNext() { GoTo(page_ + 1); }
    void GoToPrevious() { GoTo(page_ - 1); }
    // Is there at once, and tells nobody.
    void ShowPage(int page);

    void AddPage(SceneObject& page);
    // They have no parent then; whoever takes them decides what becomes of them.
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
    Ref<SceneObject> dots_;  // of the toggles below it, one for each page, that of the shown one is on
    int page_ = 0;
    bool turning_ = false;
    int arrangedPages_ = 0;
    Vec2 arrangedSize_{0, 0};
};

}  // namespace Engine
