/*
 * Maps rarities and card groups to what the player sees: translated names, sprite names and
 * colours. The methods are independent switches without shared state. The lookups of names and
 * group icons log an error and return an empty result for a value that they don't cover, while
 * colours and ribbons fall back to a greyish default.
 */
#include "cards/CardUtils.h"

#include "framework/Logging.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

using Brimwick::Logging;

// RARE, for example, gives the text for "UI_GENERIC_EPIC". UNDEFINED is an accepted input and
// gives empty markup silently, but UNIQUE has no name here and ends in the default case, which
// logs an error.
Engine::Markup CardUtils::GetTranslatedRarity(CardRarity rarity) {
    const auto translate = [](std::string_view key) { return LocalizationManager::Instance().Translate(key); };
    switch (rarity) {
        case CardRarity::UNDEFINED:
            return {};
        case CardRarity::COMMON:
            return translate("UI_GENERIC_COMMON");
        case CardRarity::UNCOMMON:
            return translate("UI_GENERIC_RARE");
        case CardRarity::RARE:
            return translate("UI_GENERIC_EPIC");
        case CardRarity::EPIC:
            return translate("UI_GENERIC_LEGENDARY");
        default:
            Logging::LogErrorFormat("Failed to get localization key for rarity {0}", Engine::Enum::Describe(rarity));
            return {};
    }
}

std::string_view CardUtils::GetCardGroupIconSpriteName(CardGroup group) {
    switch (group) {
        case CardGroup::UNIT:
            return "card_group_mini_heroes";
        case CardGroup::TOWER:
            return "card_group_mini_towers";
        case CardGroup::SPELL:
            return "card_group_mini_spells";
        case CardGroup::EQUIPMENT:
            return "card_group_mini_items";
    }
    // Reached only by a value outside the enumerators, since each group returns from the switch.
    Logging::LogErrorFormat("Failed to get sprite name from card group {0}", Engine::Enum::Describe(group));
    return {};
}

// Components run from 0 to 1, and alpha is 1 throughout. COMMON and UNDEFINED share the default.
Engine::Color CardUtils::GetRarityColor(CardRarity rarity) {
    switch (rarity) {
        case CardRarity::UNCOMMON:
            return {0.75f, 0.94f, 0.4f, 1};
        case CardRarity::RARE:
            return {0.53f, 0.82f, 1, 1};
        case CardRarity::EPIC:
            return {0.81f, 0.64f, 1, 1};
        case CardRarity::UNIQUE:
            return {1, 0.91f, 0.54f, 1};
        default:
            return {0.87f, 0.89f, 0.92f, 1};
    }
}

// Covers the same cases as GetRarityColor, so a new rarity needs an entry in both.
std::string_view CardUtils::GetRibbonSpriteName(CardRarity rarity) {
    switch (rarity) {
        case CardRarity::UNCOMMON:
            return "ui/menu_ribbon_green";
        case CardRarity::RARE:
            return "ui/menu_ribbon_blue";
        case CardRarity::EPIC:
            return "ui/menu_ribbon_purple";
        case CardRarity::UNIQUE:
            return "ui/menu_ribbon_gold";
        default:
            return "ui/menu_ribbon_grey";
    }
}

}  // namespace Qarn
