/*
 * Builds one popup text from the bonuses of a card, a title line and a text line for each, and
 * ends it with a line chosen by the number of duplicates.
 */
#include "ui/rewards/DuplicateBonusMessage.h"

#include "cards/Card.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

UI::TextMessagePopup& OpenDuplicateBonusMessage(const Card& card) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    Engine::Markup message;
    for (const auto& [name, bonus] : card.TypeObject().DuplicateBonuses()) {
        message.text += texts.Translate(bonus.titleKey).text + '\n' + texts.Translate(bonus.textKey).text + '\n';
    }
    // Only a count of 1 takes the "unlocked" text; a count of 3 gives the "improved" text with 3
    // filled in.
    message.text += card.Dups() == 1 ? texts.Translate("UI_CARDCONVERSIONLAYER_DUP_BONUS_UNLOCKED").text
                                     : texts.Translate("UI_CARDCONVERSIONLAYER_DUP_BONUS_IMPROVED", {card.Dups()}).text;
    return UI::OpenTextMessagePopup({texts.Translate(card.CardDescriptor().base.title), message});
}

}  // namespace Qarn
