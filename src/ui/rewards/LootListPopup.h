#pragma once

#include <string>
#include <vector>

#include "shop/purchases/Rewardable.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

struct LootListConfig {
    std::string titleKey;
    std::string infoTextKey = {};
    RewardItemList rewards = {};
    std::vector<Rewardable> products = {};  // what they contain is shown with its amount
    bool showsAmounts = false;
    ResourceItemInteractionType interactionType = ResourceItemInteractionType::NONE;
};

// Lists what an offer or a chest gives, or what it may give.
class LootListPopup final : public CustomClosablePopup {
public:
    void Init(const LootListConfig& config);

private:
    ResourceItemView& AddItem();
};

LootListPopup& OpenLootListPopup(const LootListConfig& config);

}  // namespace Qarn
