/*
 * Fills a description label and an attribute sheet from a card. Both Draw overloads take the text
 * from the first card, and the one with two cards hands the second to the sheet alone.
 */
#include "ui/cards/details/CardContentView.h"

#include "cards/Card.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "ui/attributes/AttributeViewsHolder.h"

namespace Qarn {

ENGINE_COMPONENT(CardContentView);

void CardContentView::Draw(const Card& card, bool showDuplicateBonus) {
    cardDetailText_->SetKey({card.CardDescriptor().base.info});
    attributesHolder_->DrawCardAttributes(card, showDuplicateBonus);
}

void CardContentView::Draw(const Card& card, const Card& next) {
    cardDetailText_->SetKey({card.CardDescriptor().base.info});
    attributesHolder_->DrawCardAttributes(card, next);
}

void CardContentView::Fields(Engine::FieldReader& f) {
    f("cardDetailText", cardDetailText_)("attributesHolder", attributesHolder_);
}

}  // namespace Qarn
