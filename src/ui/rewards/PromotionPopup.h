#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Celebrates that the player's clan has completed its board, and names the league of the next one. The rewards are in
// the save already.
class PromotionPopup final : public CustomClosablePopup {
public:
    void Init(const RewardItemList& rewards, std::int32_t league);

    void OnCreate() override;
};

PromotionPopup& OpenPromotionPopup(const RewardItemList& rewards, std::int32_t league);

}  // namespace Qarn
