#pragma once

#include "clans/ClanQuestsSituation.h"
#include "framework/events/Slot.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

// The page of the shop that sells the clan's goods for clan credits. When the season is over, credits become gold here.
class ShopClanShopSection final : public MenuSection {
public:
    bool IsAvailable() const override;
    int CountBadge() const override;
    void Refresh() override;
    void RecycleItems() override;

    void OnCreate() override;
    void OnDisable() override;

private:
    using CQState = ClanQuestsSituation::CQState;

    void PopulateItems();
    void RedrawTimer() const;
    // Whether the clan has earned the player something on the last board.
    static bool SomethingToClaim();
    void HandleConvertButtonClicked();
    void Redraw();

    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
