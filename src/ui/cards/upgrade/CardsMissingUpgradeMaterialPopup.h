#pragma once

#include <vector>

#include "cards/MaterialId.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class Card;

// Shows which of the player's cards lack a material.
class CardsMissingUpgradeMaterialPopup final : public CustomClosablePopup {
public:
    static constexpr int MAX_CARDS = 8;

    void Init(MaterialId material, const std::vector<const Card*>& cards);
};

CardsMissingUpgradeMaterialPopup& OpenCardsMissingUpgradeMaterialPopup(MaterialId material,
                                                                       const std::vector<const Card*>& cards);

}  // namespace Qarn
