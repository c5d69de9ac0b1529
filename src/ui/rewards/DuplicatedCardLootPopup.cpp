#include "ui/rewards/DuplicatedCardLootPopup.h"

#include <utility>

#include "audio/AudioManager.h"
#include "cards/rewards/RewardItem.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/RewardCardView.h"
#include "ui/rewards/DuplicateBonusMessage.h"

namespace Qarn {

ENGINE_COMPONENT(DuplicatedCardLootPopup);

static FuseEvolveCardSaveData& Cards() { return GameManager::PlayerSave()->GetFuseEvolveCardSaveData(); }

void DuplicatedCardLootPopup::Init(const std::vector<FuseEvolveCardIdent>& duplicates) {
    for (const FuseEvolveCardIdent& card : duplicates) ++duplicates_.GetOrAdd(card);
    for (const auto& [card, count] : duplicates_) {
        if (RewardCardView* view = AddReward({RewardItemType::CARD, count, card})) view->SetCountBadge(count);
    }
}

void DuplicatedCardLootPopup::HandleClaimButton() { isConverted_ ? Close() : Convert(); }

void DuplicatedCardLootPopup::Convert() {
    if (!AccountManager::CanChangePlayerSave()) return;
    isConverted_ = true;
    GameManager::Instance()->AudioManager()->PlaySfx(SFX::MERGE_CARDS);
    const RewardItemList rewards = Cards().ConvertUnconvertedCards();
    HideRewards([this, rewards] {
        RemoveRewards();
        for (const RewardItem& reward : rewards) AddReward(reward);
        SetClaimButtonTextKey("UI_CLAIM");
        ShowRewards();
    });
}

// A single message tells what all of them bring.
void DuplicatedCardLootPopup::HandleRewardsShown() {
    if (!isConverted_) return;
    std::vector<const Card*> cards;
    for (const auto& [ident, count] : duplicates_) {
        const FuseEvolveCardSaveLump* lump = Cards().GetLumpByCardId(ident);
        if (lump && !lump->GetCard().TypeObject().DuplicateBonuses().IsEmpty()) cards.push_back(&lump->GetCard());
    }
    if (!cards.empty()) OpenDuplicateBonusMessage(cards);
}

DuplicatedCardLootPopup* OpenDuplicatedCardLootPopup(CustomClosablePopup::Callback onFinished) {
    // Those that were converted elsewhere since the last time are no duplicates any more.
    Cards().ClearUnconvertedCardIdents();
    const std::vector<FuseEvolveCardIdent> duplicates = Cards().FindDuplicateCard();
    if (duplicates.empty()) return nullptr;
    Cards().AddUnconvertedCardIdents(duplicates);
    auto& popup = UI::PopupManager::Instance()->CreatePopup<DuplicatedCardLootPopup>();
    popup.Init(duplicates);
    popup.SetCloseFinished(std::move(onFinished));
    popup.Open();
    return &popup;
}

}  // namespace Qarn
