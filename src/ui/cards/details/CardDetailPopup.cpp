/*
 * Opens and fills a popup for one card. Init first settles which version of the card to show and
 * whether that counts as a preview, and the title view and the attributes follow from these two
 * results. The upgrade button closes this popup and opens the upgrade popup for the shown card.
 */
#include "ui/cards/details/CardDetailPopup.h"

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/CardUtils.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/details/CardContentView.h"
#include "ui/cards/details/CardTitleView.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"

namespace Qarn {

ENGINE_COMPONENT(CardDetailPopup);

void CardDetailPopup::Init(const Card& card, const CardDetailPopupConfig& config) {
    PlayerSaveData* save = GameManager::PlayerSave();
    const auto* own = save ? save->GetFuseEvolveCardSaveData().GetLumpByCardId(card.CardDescriptor().Ident()) : nullptr;
    Card shown = card;
    // This result stands only with forceGivenCard: a card above the minimum rank or the minimum
    // level is a preview, one at both minimums is not.
    bool isPreview = card.Rank() > Card::MINIMUM_RANK || card.Level() > Card::MINIMUM_LEVEL;
    if (!config.forceGivenCard) {
        isPreview = !own || config.forceMaxCard;
        if (isPreview) {
            // The rank is set first, because GetMaxLevel is asked of the copy that already has the
            // top rank.
            shown.SetRank(card.GetMaxRank());
            shown.SetLevel(shown.GetMaxLevel());
        } else {
            shown = own->GetCard();
        }
    }
    Part<Engine::Label>("Title").SetKey({card.CardDescriptor().base.title});
    Part<Engine::Image>("Ribbon").SetSprite(
        Engine::Sprite::Find(CardUtils::GetRibbonSpriteName(card.CardDescriptor().rarity)));
    Part("Locked").SetActive(!own);
    // By default, the text says that these are the best values.
    if (!isPreview) Part<Engine::Label>("Locked/Text").SetKey({"UI_LOCKED"});
    // Both force flags are ruled out here and the card is owned, so the IsMaxed test is about the
    // player's own card.
    Part("GoToUpgrade")
        .SetActive(own && config.showGoToUpgradeButton && !config.forceMaxCard && !config.forceGivenCard &&
                   !shown.IsMaxed() && GameManager::Instance()->CanEnterState(GameStateId::Cards));
    // The handler keeps its own copy of the shown card, as the local one is gone by the time of
    // the tap.
    Part<Engine::Button>("GoToUpgrade").Clicked.Add(this, [this, shown] {
        if (!IsOpen()) return;
        Close();
        Audio().PlaySfx(SFX::CARD_SELECT);
        OpenCardUpgradePopup(shown);
    });
    auto& title = Part<CardTitleView>("Details");
    title.Draw(shown);
    if (isPreview) title.MarkPreview();
    if (own && !config.forceMaxCard && config.showUpgradeIcons) title.DrawUpgradeIcon();
    Part<CardContentView>("Details").Draw(shown, !isPreview);
}

CardDetailPopup& OpenCardDetailPopup(const Card& card, const CardDetailPopupConfig& config) {
    return UI::OpenPopup<CardDetailPopup>(card, config);
}

}  // namespace Qarn
