#pragma once

#include <string_view>

#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "engine/base/Color.h"
#include "engine/text/Markup.h"

namespace Qarn {

// Names and icons by which the player tells cards apart.
class CardUtils {
public:
    // Returns the name in the player's language. Names are one step higher than the values: an UNCOMMON card is called
    // rare.
    static Engine::Markup GetTranslatedRarity(CardRarity rarity);
    // A sprite of the sheets "cards" and "cards_large".
    static std::string_view GetCardGroupIconSpriteName(CardGroup group);
    // The colour of light behind the card, and a ribbon in the colour of the rarity.
    static Engine::Color GetRarityColor(CardRarity rarity);
    static std::string_view GetRibbonSpriteName(CardRarity rarity);
};

}  // namespace Qarn
