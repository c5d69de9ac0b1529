#pragma once

#include "framework/events/Slot.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

// Shows all VIP levels, and how far the player is. It is a page of the shop, and the screen VIP has it, too.
class ShopVipSection final : public MenuSection {
public:
    // Where nothing is sold for money, players without VIP points don't see that there is such a thing.
    bool IsAvailable() const override;
    void Refresh() override;
    void RecycleItems() override;

    void OnCreate() override;

private:
    void PopulateItems();
    void DrawPoints();
    void FocusCurrentVip();
    void OpenVipInfoTooltip();

    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
