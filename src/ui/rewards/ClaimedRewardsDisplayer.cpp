/*
 * Shows gained rewards in a loot popup, followed by one for duplicated cards if there is something
 * for it to show. Rewards are either given here first or were given by the caller, and both ways
 * end in the same display. What is new or worn is worked out from the save afterwards, so the
 * rewards must already be in it.
 */
#include "ui/rewards/ClaimedRewardsDisplayer.h"

#include <utility>

#include "cards/equipment/EquipmentType.h"
#include "cards/rewards/RewardsGiver.h"
#include "engine/base/OrderedMap.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"

namespace Qarn {

namespace {

// Adds up all entries with this id, because a card can be spread over several entries of the list.
std::int32_t CountOf(const RewardItemList& rewards, const RewardItem::Id& card) {
    std::int32_t count = 0;
    for (const RewardItem& reward : rewards) count += reward.id == card ? reward.count : 0;
    return count;
}

}  // namespace

std::vector<GainedLootItemConfig> ClaimedRewardsDisplayer::DescribeLoot(const RewardItemList& rewards,
                                                                        PlayerSaveData& save) {
    std::vector<GainedLootItemConfig> loot;
    Engine::OrderedSet<FuseEvolveCardIdent> newCards;
    Engine::OrderedSet<EquipmentSlot> equippedSlots;
    for (const RewardItem& reward : rewards) {
        GainedLootItemConfig& item = loot.emplace_back(GainedLootItemConfig{reward});
        const auto* ident = std::get_if<FuseEvolveCardIdent>(&reward.id);
        const auto* lump = ident ? save.GetFuseEvolveCardSaveData().GetLumpByCardId(*ident) : nullptr;
        // Skips what is no card or isn't in the save. A card listed twice is marked as new only at
        // its first entry.
        if (!lump || newCards.Contains(*ident)) continue;
        // All copies are duplicates but the first one, if the player had none before.
        if (CountOf(rewards, reward.id) != lump->GetCard().Dups() + 1) continue;
        // For instance, 3 copies gained by a player who had none leave Dups() at 2, and 3 equals 2
        // + 1. With one copy from before, Dups() is 3 and the card isn't new.
        item.isNew = true;
        newCards.Add(*ident);
        if (lump->GetCard().CardDescriptor().base.group != CardGroup::EQUIPMENT) continue;
        const EquipmentSlot slot = lump->GetCard().GetEquipmentType()->slot;
        const Card* worn = save.GetAvatarSaveData().GetAvatarEquipment(slot);
        // A slot is marked once, and only if the avatar wears this very card there.
        if (equippedSlots.Contains(slot) || !worn || worn->CardDescriptor().Ident() != *ident) continue;
        item.isEquipped = true;
        equippedSlots.Add(slot);
    }
    return loot;
}

GainedLootPopup& ClaimedRewardsDisplayer::GiveRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                         Callback onFinished) {
    // Needs a name: a temporary would be gone before the next line, while this one lasts until the
    // popup is open.
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the rewards fly to
    // The rewards are given before the display function starts, so the save it reads already
    // contains them.
    return DisplayClaimedRewardsWithGainedLootPopup(RewardsGiver::GiveRewards(rewards), std::move(onFinished));
}

GainedLootPopup& ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                                   Callback onFinished) {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<GainedLootPopup>();
    popup.Init(DescribeLoot(rewards, PlayerSave()));
    // Set before the popup opens, so that its closing can't be missed.
    popup.SetCloseFinished([onFinished = std::move(onFinished)] {
        // If a second popup opens, it takes over `onFinished`; otherwise the callback is called
        // right here.
        if (!OpenDuplicatedCardLootPopup(onFinished)) onFinished();
    });
    popup.Open();
    return popup;
}

}  // namespace Qarn
