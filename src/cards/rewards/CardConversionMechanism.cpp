/*
 * Lists the rewards for converting a card by joining two sources: the conversion items of its
 * upgrade file and the configured rewards of its rarity. Either can be absent, and with neither
 * the list is empty.
 */
#include "cards/rewards/CardConversionMechanism.h"

#include "cards/library/FuseEvolveCardDescriptor.h"
#include "config/LibraryManager.h"
#include "shell/Game.h"

namespace Qarn {

RewardItemList CardConversionMechanism::GetCardConversionRewards(const FuseEvolveCardDescriptor& card) {
    RewardItemList rewards;
    for (const MaterialAmount& material : card.GetConversionMaterials()) {
        rewards.push_back({RewardItemType::MATERIAL, material.count, material.id});
    }
    const auto& configuration = Configuration().RewardsData().CardConversionRewardsData();
    if (const auto* forRarity = configuration.GetCardConversionRewards(card.rarity)) {
        // Appended without merging, so a material that both sources give appears twice.
        rewards.insert(rewards.end(), forRarity->RewardItems().begin(), forRarity->RewardItems().end());
    }
    return rewards;
}

}  // namespace Qarn
