#pragma once

#include <optional>

#include "cards/library/UpgradeShortfall.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

class Card;

// Sells what a player lacks for the upgrade of a card, a few times a day.
class CardUpgradeWithGemsPopup final : public CustomClosablePopup {
public:
    void Init(const Card& card);

private:
    // What the player can buy now. Tells them if there is nothing more today.
    std::optional<Purchase> ForSale();

    UpgradeShortfall shortfall_;
};

// Returns no value if nothing that lacks is for sale.
UpgradeShortfall ShortfallOf(const Card& card);
CardUpgradeWithGemsPopup& OpenCardUpgradeWithGemsPopup(const Card& card);

}  // namespace Qarn
