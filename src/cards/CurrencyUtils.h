#pragma once

#include <cstdint>

#include "cards/CurrencyType.h"

namespace Qarn {

// Rules of currencies.
class CurrencyUtils {
public:
    static constexpr std::int32_t GOLD_VALUE_PER_GEM = 500;

    // Returns the gems that buy this much gold.
    static std::int32_t ConvertGoldToGem(std::int32_t gold) {
        return gold / GOLD_VALUE_PER_GEM + (gold % GOLD_VALUE_PER_GEM > 0);
    }
    // Returns the amount up to which energy or battle tickets regenerate.
    static std::int32_t GetMaxCurrencyForAvatarLevel(CurrencyType type, std::int32_t avatarLevel);
};

}  // namespace Qarn
