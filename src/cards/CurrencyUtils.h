#pragma once

#include <cstdint>

#include "cards/CurrencyType.h"

namespace Qarn {

// Rules of currencies.
class CurrencyUtils {
public:
    // Returns the amount up to which energy or battle tickets regenerate.
    static std::int32_t GetMaxCurrencyForAvatarLevel(CurrencyType type, std::int32_t avatarLevel);
};

}  // namespace Qarn
