#pragma once

#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Event.h"

namespace Qarn {

class CustomClosablePopup;
class PlayerSaveData;

// A reward that the player has just got.
struct GainedLootItemConfig {
    RewardItem reward;
    bool isNew = false;       // a card that the player didn't have before
    bool isEquipped = false;  // the avatar has put it on at once

    friend bool operator==(const GainedLootItemConfig&, const GainedLootItemConfig&) = default;
};

class ClaimedRewardsDisplayer {
public:
    using Callback = Engine::Delegate<void()>;

    // Gives rewards to the player, and tells what they were. `onFinished` is called when the popup has closed.
    static CustomClosablePopup& GiveRewardsWithGainedLootPopup(const RewardItemList& rewards, Callback onFinished = {});
    // Tells of rewards that the player has already been given.
    static CustomClosablePopup& DisplayClaimedRewardsWithGainedLootPopup(const RewardItemList& rewards,
                                                                         Callback onFinished = {});

    // Finds out what is new among rewards that are already in the save. Of several copies only the first is.
    static std::vector<GainedLootItemConfig> DescribeLoot(const RewardItemList& rewards, PlayerSaveData& save);
};

}  // namespace Qarn
