/*
 * Walks the player through the exchange of duplicate cards, in steps that the claim button drives.
 * The opening function registers the duplicates in the save before the popup counts and shows
 * them. The first claim converts them and keeps the materials, the next one shows these, and the
 * last one closes the popup. The step with improved cards is skipped if no bonus has risen.
 */
#include "ui/rewards/DuplicatedCardLootPopup.h"

#include <algorithm>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/rewards/CardConversionMechanism.h"
#include "engine/text/Label.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/cards/RewardCardView.h"
#include "ui/rewards/BurstingItem.h"

namespace Qarn {

ENGINE_COMPONENT(DuplicatedCardLootPopup);

// Only the first duplicates raise them, because bonuses have a cap.
static bool HaveRaisedBonus(std::int32_t duplicates, const Card& card) {
    // Compares the bonus values at the present count with those before these duplicates came. With
    // Dups() at 5 and 2 duplicates it evaluates at 5 and at 3, so a bonus that stops growing at 3
    // doesn't count as raised.
    return std::ranges::any_of(card.TypeObject().DuplicateBonuses(), [&](const auto& bonus) {
        return std::ranges::any_of(bonus.second.targets, [&](const auto& target) {
            return target.second.Evaluate(card.Dups()) > target.second.Evaluate(card.Dups() - duplicates);
        });
    });
}

void DuplicatedCardLootPopup::Init(const std::vector<FuseEvolveCardIdent>& duplicates) {
    for (const FuseEvolveCardIdent& card : duplicates) ++duplicates_.GetOrAdd(card);
    for (const auto& [card, count] : duplicates_) {
        if (RewardCardView* view = AddReward({RewardItemType::CARD, count, card})) view->SetCountBadge(count);
    }
}

void DuplicatedCardLootPopup::HandleClaimButton() {
    if (step_ == Step::Duplicates) return Convert();
    step_ == Step::BetterCards ? ShowMaterials() : Close();
}

void DuplicatedCardLootPopup::Convert() {
    constexpr std::size_t MostBursting = 12;
    // Nothing has changed up to here, so the step stays the same and the player can press the
    // button again.
    if (!AccountManager::CanChangePlayerSave()) return;
    materials_ = SavedCards().ConvertUnconvertedCards();
    Audio().PlaySfx(SFX::MERGE_CARDS);
    SetClaimButtonTextKey("UI_CONTINUE");

    std::vector<const Card*> better;
    const auto& shown = Part("Rewards").Children();
    std::size_t index = 0;
    for (const auto& [ident, count] : duplicates_) {
        // Views and map entries are paired by position, in the order in which Init() added them.
        // The index must therefore advance before any `continue`.
        const Engine::SceneObject& face = *shown[index++];
        const FuseEvolveCardSaveLump* lump = SavedCards().GetLumpByCardId(ident);
        if (!lump) continue;
        const Card& card = lump->GetCard();
        if (HaveRaisedBonus(count, card)) better.push_back(&card);
        // Only the first 12 entries burst, but the loop goes on, because later cards may have
        // better bonuses too.
        if (index > MostBursting) continue;
        BurstInto(CardConversionMechanism::GetCardConversionRewards(card.CardDescriptor()), Part("Burst"),
                  face.Position());
    }
    if (better.empty()) return ShowMaterials();
    step_ = Step::BetterCards;
    // The old views can go only now, since the loop above needed their positions.
    RemoveRewards();
    for (const Card* card : better) {
        AddReward({RewardItemType::CARD, 1, card->CardDescriptor().Ident()})->SetBonusBadge(*card);
    }
    Part<Engine::Label>("Message").SetKey({"UI_CARDCONVERSIONLAYER_STRONGER"});
    Part("Claim").SetActive(false);
    ShowRewards();
}

void DuplicatedCardLootPopup::ShowMaterials() {
    step_ = Step::Materials;
    // The views are replaced in the callback, whereas the step has changed at once: a claim from
    // here on closes the popup.
    HideRewards([this] {
        RemoveRewards();
        for (const RewardItem& material : materials_) AddReward(material);
        Part("Message").SetActive(false);
        ShowRewards();
    });
}

DuplicatedCardLootPopup* OpenDuplicatedCardLootPopup(CustomClosablePopup::Callback onFinished) {
    // Those that were converted elsewhere since the last time are no duplicates any more.
    SavedCards().ClearUnconvertedCardIdents();
    const std::vector<FuseEvolveCardIdent> duplicates = SavedCards().FindDuplicateCard();
    // `onFinished` isn't called in this case, so a caller that waits for it has to check for null.
    if (duplicates.empty()) return nullptr;
    // The conversion gets no list from the popup but works on what is registered in the save, so
    // this must come before the player can claim.
    SavedCards().AddUnconvertedCardIdents(duplicates);
    auto& popup = UI::PopupManager::Instance()->CreatePopup<DuplicatedCardLootPopup>();
    popup.Init(duplicates);
    popup.SetCloseFinished(std::move(onFinished));
    popup.Open();
    return &popup;
}

}  // namespace Qarn
