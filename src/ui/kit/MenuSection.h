#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Qarn {

// Base class of the pages of the shop and similar screens: a header and a row of items, which scrolls if it is wider
// than the page. A section finds its screen's controller with Object().GetInParents.
class MenuSection : public Engine::Component {
public:
    virtual void Init();
    // Returns the items to their pools when the page is left.
    virtual void RecycleItems() {}

    // Called by tutorials to lock and unlock the row. Does nothing unless the section overrides it.
    virtual void SetScrollingEnabled(bool /*enabled*/) {}

    // Scrolls to an item of the row: to the middle of the page, or to its left edge.
    void FocusOn(const Engine::RectTransform& item, bool center = true, bool animate = true);
    // False once the item is reached, or if the player scrolls meanwhile.
    bool IsScrollingToFocus() const { return bool(focusItem_); }

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

protected:
    virtual void PopulateHeader() {}
    virtual void PopulateItems() {}

    Engine::ScrollView& ItemsScrollView() const { return *itemsScrollView_; }
    Engine::SceneObject& ItemsParent() const;

    // Whether scrolling is switched on and off by the width of the row.
    bool isScrollable_ = true;

private:
    void HandleFocus(float dt, float tolerance);
    void FitItems();

    Engine::Ref<Engine::ScrollView> itemsScrollView_;
    Engine::Ref<const Engine::RectTransform> focusItem_;
    bool centerFocus_ = true;
};

}  // namespace Qarn
