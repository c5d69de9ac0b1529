#pragma once

#include <vector>

#include "cards/ChestId.h"
#include "engine/base/Event.h"
#include "framework/events/Slot.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

class ChestMenuItem;
namespace GameConfigs {
struct LibChest;
}

// The page of the shop with all kinds of chests that the player can get or has.
class ShopChestsSection final : public MenuSection {
public:
    // The player wants to open a chest, or asks about one.
    Engine::Event<const GameConfigs::LibChest&> OpenRequested, Asked;

    // Claims chests that are due, and shows what the player has.
    void Refresh() override;
    int CountBadge() const override;
    void RecycleItems() override;
    void SetScrollingEnabled(bool enabled) override;
    // Names the cover and the button of the first chest that the player can open, for the tutorial.
    void AttachUIObjectIds() const;
    // Scrolls to a chest, and expands it if that is wanted. Does nothing if the page doesn't have it.
    void FocusOnChest(ChestId id, bool expands);

    void OnCreate() override;
    void OnUpdate(float dt) override;

private:
    void PopulateItems();
    const Engine::RectTransform* FirstOf(ChestCategory group) const;
    void Redraw();
    void HandleItemFocus(ChestMenuItem& item, bool isExpanded);
    void FollowFocus();

    std::vector<ChestMenuItem*> chestMenuItems_;
    Engine::Ref<ChestMenuItem> focusedItem_;  // until the page has scrolled there
    Brimwick::Events::Slot evtSlot_;
    float secondsSinceRefresh_ = 0;
};

}  // namespace Qarn
