#pragma once

#include "framework/events/Slot.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

// The page of the shop that sells gems for real money. Its last item leads to the offers of partners, if there are any.
class ShopGemsSection final : public MenuSection {
public:
    bool IsAvailable() const override;
    void Refresh() override;
    void RecycleItems() override;

    void OnCreate() override;

private:
    void PopulateItems();
    void Redraw();
    void CheckAvailability();

    bool hasStoreGems_ = false, hasOfferwall_ = false;  // as shown
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
