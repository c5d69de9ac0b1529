#pragma once

#include <vector>

#include "framework/events/Slot.h"
#include "shop/offers/ShopOffer.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

class ShopOfferItemView;

// The page of the shop with offers and gifts. The first one is larger than the others.
class ShopOffersSection final : public MenuSection {
public:
    void Refresh() override;
    int CountBadge() const override;
    void RecycleItems() override;
    // Scrolls to the first offer of a kind. Does nothing if there is none.
    void FocusOnItem(OfferType type);

    void OnCreate() override;
    void OnUpdate(float dt) override;

private:
    void PopulateItems();
    void Redraw();
    void MarkSeen();

    std::vector<ShopOfferItemView*> items_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
