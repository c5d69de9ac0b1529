#pragma once

#include <cstdint>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Celebrates a new VIP level, and lists what it brings.
class VipLevelUpPopup final : public CustomClosablePopup {
public:
    void Init(std::int32_t oldLevel, std::int32_t newLevel);
};

VipLevelUpPopup& OpenVipLevelUpPopup(std::int32_t oldLevel, std::int32_t newLevel);

}  // namespace Qarn
