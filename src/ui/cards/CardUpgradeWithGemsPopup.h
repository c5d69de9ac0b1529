#pragma once

#include "cards/library/UpgradeShortfall.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class Card;

// Sells what a player lacks for the upgrade of a card, a few times a day.
class CardUpgradeWithGemsPopup final : public CustomClosablePopup {
public:
    void Init(const Card& card);

private:
    void Buy();

    UpgradeShortfall shortfall_;
};

// Returns no value if nothing that lacks is for sale.
UpgradeShortfall ShortfallOf(const Card& card);
CardUpgradeWithGemsPopup& OpenCardUpgradeWithGemsPopup(const Card& card);

}  // namespace Qarn
