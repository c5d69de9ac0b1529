#include "ui/rewards/DuplicateBonusMessage.h"

#include "cards/Card.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

UI::TextMessagePopup& OpenDuplicateBonusMessage(const std::vector<const Card*>& cards) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    const auto nameOf = [&](const Card& card) { return texts.Translate(card.CardDescriptor().base.title).text; };
    Engine::Markup message;
    for (const Card* card : cards) {
        if (!message.text.empty()) message.text += "\n\n";
        if (cards.size() > 1) message.text += "<b>" + nameOf(*card) + "</b>\n";
        for (const auto& [name, bonus] : card->TypeObject().DuplicateBonuses()) {
            message.text += texts.Translate(bonus.titleKey).text + '\n' + texts.Translate(bonus.textKey).text + '\n';
        }
        message.text += card->Dups() == 1
                            ? texts.Translate("UI_CARDCONVERSIONLAYER_DUP_BONUS_UNLOCKED").text
                            : texts.Translate("UI_CARDCONVERSIONLAYER_DUP_BONUS_IMPROVED", {card->Dups()}).text;
    }
    if (cards.size() == 1) return UI::OpenTextMessagePopup({Engine::Markup{nameOf(*cards.front())}, message});
    return UI::OpenLongMessagePopup({texts.Translate("UI_CARDCONVERSIONLAYER_TITLE"), message});
}

}  // namespace Qarn
