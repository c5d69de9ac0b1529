#pragma once

#include <string>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {

// A reward that the player has just got.
struct GainedLootItemConfig {
    RewardItem reward;
    bool isNew = false;       // a card that the player didn't have before
    bool isEquipped = false;  // the avatar has put it on at once

    friend bool operator==(const GainedLootItemConfig&, const GainedLootItemConfig&) = default;
};

// Shows what the player has got, and which cards are new. ClaimedRewardsDisplayer opens it.
class GainedLootPopup final : public RewardsPopup {
public:
    void Init(const std::vector<GainedLootItemConfig>& loot);

    void Open() override;

protected:
    void PlaySoundOf(const RewardCardView*) const override {}  // all have one together
};

}  // namespace Qarn
