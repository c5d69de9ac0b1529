#pragma once

#include <string_view>

#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "engine/text/Markup.h"

namespace Qarn {

class CardUtils {
public:
    // In the player's language, which calls every rarity above COMMON by the name of the next one: an UNCOMMON card is
    // rare.
    static Engine::Markup GetTranslatedRarity(CardRarity rarity);
    static std::string_view GetCardGroupIconSpriteName(CardGroup group);
};

}  // namespace Qarn
