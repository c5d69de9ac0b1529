#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Shows what the player would get from the clan's shop, and the price in clan credits.
class ClanQuestsShopOfferingConfirmationPopup final : public CustomClosablePopup {
public:
    // Raised by the button, once at most. The popup closes by itself.
    Engine::Event<> BuyAction;

    void Init(const RewardItemList& rewards, std::int32_t cost);

    void OnCreate() override;
};

}  // namespace Qarn
