#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class Card;

// Which card a CardDetailPopup shows. By default, it is the player's own; of a card that the player doesn't own, it is
// the best that it can become.
struct CardDetailPopupConfig {
    bool forceMaxCard = false;           // the best, even if the player owns the card
    bool forceGivenCard = false;         // the given one, with its rank and level
    bool showUpgradeIcons = false;       // whether the player's own card shows that it can be upgraded
    bool showGoToUpgradeButton = false;  // offers to improve the player's own card
};

// Popup with all about a card.
class CardDetailPopup final : public CustomClosablePopup {
public:
    void Init(const Card& card, const CardDetailPopupConfig& config);
};

CardDetailPopup& OpenCardDetailPopup(const Card& card, const CardDetailPopupConfig& config = {});

}  // namespace Qarn
