#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
class ScrollView;
class Toggle;
}  // namespace Engine

namespace Qarn {

// Base class of the pages of the shop and similar screens: a header and a row of items, which scrolls if it is wider
// than the page. A section finds its screen's controller with Object().GetInParents. Its tab and the menu ask it for
// all that they need to know, so that a new page changes neither.
class MenuSection : public Engine::Component {
public:
    // Raised when the number on its tab may have changed.
    Engine::Event<> BadgeChanged;
    // Whether the player sees its tab, and the number on it.
    virtual bool IsAvailable() const { return true; }
    virtual int CountBadge() const { return 0; }
    // Shows what there is now. Called when the player gets to see the page: with the menu, or by its tab.
    virtual void Refresh() {}
    // Called when the menu is left.
    virtual void RecycleItems() {}

    // Called by tutorials to lock and unlock the row. Does nothing unless the section overrides it.
    virtual void SetScrollingEnabled(bool /*enabled*/) {}

    // Scrolls to an item of the row: to the middle of the page, or to its left edge.
    void FocusOn(const Engine::RectTransform& item, bool center = true, bool animate = true);
    // False once the item is reached, or if the player scrolls meanwhile.
    bool IsScrollingToFocus() const { return bool(focusItem_); }

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

protected:
    // The tabs of the object `groups` scroll to these items, the first of each group. A group without items is null,
    // and has no tab. Nor has any if the player sees all items at once.
    void SetGroups(std::vector<const Engine::RectTransform*> firstItems);

    Engine::ScrollView& ItemsScrollView() const { return *itemsScrollView_; }
    Engine::SceneObject& ItemsParent() const;

    // Whether scrolling is switched on and off by the width of the row.
    bool isScrollable_ = true;

private:
    void HandleFocus(float dt, float tolerance);
    void FitItems();
    std::vector<Engine::Toggle*> GroupTabs() const;
    std::size_t GroupInView() const;
    void DrawGroups();

    Engine::Ref<Engine::ScrollView> itemsScrollView_;
    Engine::Ref<const Engine::RectTransform> focusItem_;
    bool centerFocus_ = true;
    Engine::Ref<Engine::SceneObject> groups_;  // may be null
    std::vector<Engine::Ref<const Engine::RectTransform>> firstItems_;
};

}  // namespace Qarn
