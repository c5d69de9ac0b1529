#pragma once

#include <cstdint>

#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class Card;

// Tells the player how much gold the upgrade of a card still takes, and leads to the golden chest in the shop, and to
// places that have gold. It closes when there is enough.
class CardUpgradeGetGoldPopup final : public CustomClosablePopup {
public:
    void Init(const Card& card);
    void GoToShop();
    void GoToScavenge();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void DrawMissingGold();

    std::int32_t cost_ = 0;
    Brimwick::Events::Slot evtSlot_;
};

CardUpgradeGetGoldPopup& OpenCardUpgradeGetGoldPopup(const Card& card);

}  // namespace Qarn
