#include "ui/rewards/ClaimedRewardsDisplayer.h"

#include <utility>

#include "audio/AudioManager.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/rewards/RewardsGiver.h"
#include "engine/base/OrderedMap.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

namespace {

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
        if (!lump || newCards.Contains(*ident)) continue;
        // All copies are duplicates but the first one, if the player had none before.
        if (CountOf(rewards, reward.id) != lump->GetCard().Dups() + 1) continue;
        item.isNew = true;
        newCards.Add(*ident);
        if (lump->GetCard().CardDescriptor().base.group != CardGroup::EQUIPMENT) continue;
        const EquipmentSlot slot = lump->GetCard().GetEquipmentType()->slot;
        const Card* worn = save.GetAvatarSaveData().GetAvatarEquipment(slot);
        if (equippedSlots.Contains(slot) || !worn || worn->CardDescriptor().Ident() != *ident) continue;
        item.isEquipped = true;
        equippedSlots.Add(slot);
    }
    return loot;
}

CustomClosablePopup& ClaimedRewardsDisplayer::GiveRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                             Callback onFinished) {
    return DisplayClaimedRewardsWithGainedLootPopup(RewardsGiver::GiveRewards(rewards), std::move(onFinished));
}

CustomClosablePopup& ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                                       Callback onFinished) {
    GameManager::Instance()->AudioManager()->PlaySfx(SFX::NEW_CARD_COMMON);
    const auto& texts = LocalizationManager::Instance();
    Engine::Markup message;
    for (const auto& [reward, isNew, isEquipped] : DescribeLoot(rewards, *GameManager::PlayerSave())) {
        if (!message.text.empty()) message.text += '\n';
        message.text += texts.Translate(reward.NameKey()).text;
        if (reward.count > 1) message.text += ' ' + texts.Translate("UI_SCOUTREPORT_UNIT_COUNT", {reward.count}).text;
        if (isNew) message.text += ' ' + texts.Translate("UI_BATTLEREWARDDISPLAYLAYER_NEW_CARD").text;
        if (isEquipped) message.text += ' ' + texts.Translate("UI_BATTLEREWARDDISPLAYLAYER_EQUIPPED").text;
    }
    auto& popup = UI::OpenTextMessagePopup(
        UI::RawTextMessageConfig{texts.Translate("UI_BATTLEREWARDDISPLAYLAYER_TITLE"), message});
    popup.SetCloseFinished(std::move(onFinished));
    return popup;
}

}  // namespace Qarn
