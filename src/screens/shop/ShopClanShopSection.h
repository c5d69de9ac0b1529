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
    // The player has entered the shop. If there is something new, the tab keeps its badge until they look at the page,
    // or at the shop of the clan quests.
    void MarkSeen();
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
    // The clan quests have the same goods.
    void HandleGoodsSeen();
    void Redraw();

    bool isNew_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
