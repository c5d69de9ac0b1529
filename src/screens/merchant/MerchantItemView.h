#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

namespace GameConfigs {
struct LibMerchantItem;
}

// Component of screens/Merchant/Good: one of the merchant's goods, with its price and how often it can still be bought.
class MerchantItemView final : public Engine::Component {
public:
    // The discount is in percent.
    void Init(const GameConfigs::LibMerchantItem& item, std::int32_t slotIndex, std::int32_t discount);
    // Shows what the next one costs, or why there is none.
    void UpdateCountForSlot();

    const GameConfigs::LibMerchantItem& Item() const { return *item_; }
    std::int32_t SlotIndex() const { return slotIndex_; }

    // Lets the item fly up and vanish, because the player has bought it.
    void PlayPurchaseAnimation();
    void StopPurchaseAnimations();

private:
    const GameConfigs::LibMerchantItem* item_ = nullptr;
    std::int32_t slotIndex_ = 0;
    std::vector<Engine::Tween> purchaseAnimations_;
};

}  // namespace Qarn
