#pragma once

#include <vector>

#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {

class PlayerSaveData;

class ClaimedRewardsDisplayer {
public:
    using Callback = CustomClosablePopup::Callback;

    // Gives rewards to the player, and shows what they were. `onFinished` is called when the player has seen all, and
    // has also exchanged the duplicates among their cards.
    static GainedLootPopup& GiveRewardsWithGainedLootPopup(const RewardItemList& rewards, Callback onFinished = {});
    // Shows rewards that the player has already been given.
    static GainedLootPopup& DisplayClaimedRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                     Callback onFinished = {});

    // Finds out what is new among rewards that are already in the save. Of several copies only the first is.
    static std::vector<GainedLootItemConfig> DescribeLoot(const RewardItemList& rewards, PlayerSaveData& save);
};

}  // namespace Qarn
