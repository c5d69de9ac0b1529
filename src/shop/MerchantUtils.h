#pragma once

#include <cstdint>
#include <optional>

namespace Qarn {

namespace GameConfigs {
struct LibMerchantItem;
}

// One of the merchant's goods, as the player can buy it now.
struct MerchantSlot {
    std::int32_t left = 0;  // how often it can still be bought today
    std::int32_t cost = 0;  // of the next one
    // The VIP level that the player lacks. It comes before the other values: nobody buys a locked item.
    std::optional<std::int32_t> missingVipLevel;

    bool IsForSale() const { return left > 0 && !missingVipLevel; }

    static MerchantSlot Of(const GameConfigs::LibMerchantItem& item, std::int32_t index);
};

class MerchantUtils {
public:
    // The generation of the merchant's goods, which are the same for all players: the days since 1970 in UTC.
    static std::int32_t GetGeneration();
};

}  // namespace Qarn
