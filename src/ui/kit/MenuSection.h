#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Qarn {

// Base class of the pages of the shop and similar screens: a header and a row of items, which scrolls if it is wider
// than the page.
class MenuSection : public Engine::Component {
public:
    virtual void Init();
    // Returns the items to their pools when the page is left.
    virtual void RecycleItems() {}

    // Scrolls to an item of the row: to the middle of the page, or to its left edge.
    void FocusOn(const Engine::RectTransform& item, bool center = true);

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

protected:
    virtual void PopulateHeader() {}
    virtual void PopulateItems() {}

    Engine::SceneObject& ItemsParent() const;

private:
    void HandleFocus(float dt);
    void FitItems();

    Engine::Ref<Engine::ScrollView> itemsScrollView_;
    Engine::Ref<const Engine::RectTransform> focusItem_;
    bool centerFocus_ = true;
};

}  // namespace Qarn
