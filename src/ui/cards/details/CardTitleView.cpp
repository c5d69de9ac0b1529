/*
 * Draws a card's face, name and rating line, and puts marks on top of them on request. Draw has to
 * come first, because CheckBoosted reads the card back from the inner card view instead of keeping
 * a copy here.
 */
#include "ui/cards/details/CardTitleView.h"

#include "cards/Card.h"
#include "cards/CardUtils.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/cards/UpgradableCardView.h"

namespace Qarn {

ENGINE_COMPONENT(CardTitleView);

void CardTitleView::Draw(const Card& card) {
    constexpr const char* CARD_RATING_KEY = "UI_FUSEEVOLVECARDUPGRADELAYER_SMALL_TITLE";
    upgradableCardView_->EnableButton(false);
    upgradableCardView_->GetCardView().Init(card, CardView::ViewOption::Score);
    cardTitleText_->SetKey({card.CardDescriptor().base.title});
    // CardUpgradePopup fills the same key with the same five values in this order, so a change to
    // the text's arguments concerns both.
    cardRatingText_->SetKey({CARD_RATING_KEY}, {CardUtils::GetTranslatedRarity(card.CardDescriptor().rarity),
                                                card.Rank(), card.GetMaxRank(), card.Level(), card.GetMaxLevel()});
}

void CardTitleView::MarkPreview() { cardRatingText_->SetColor(previewColor_); }

void CardTitleView::CheckBoosted() {
    const Card& card = upgradableCardView_->GetCardView().GetCard();
    PlayerSaveData* save = GameManager::PlayerSave();
    if (!save) return;  // trial battles have none
    const auto* own = save->GetFuseEvolveCardSaveData().GetLumpByCardId(card.CardDescriptor().Ident());
    // Scores decide, not ranks or levels. Against an own card of 500, a shown card of 500 gets no
    // mark and one of 501 does. A card that isn't owned is marked whatever its score.
    if (own && own->GetCard().Score() >= card.Score()) return;
    MarkPreview();
    boostedBadge_->SetActive(true);
}

void CardTitleView::DrawUpgradeIcon() { upgradableCardView_->DrawUpgradeIcon(); }

void CardTitleView::Fields(Engine::FieldReader& f) {
    f("upgradableCardView", upgradableCardView_)("cardTitleText", cardTitleText_)("cardRatingText", cardRatingText_);
    f("boostedBadge", boostedBadge_)("previewColor", previewColor_);
}

}  // namespace Qarn
