#include "cards/CurrencyUtils.h"

#include <algorithm>

#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "shell/GameManager.h"

namespace Qarn {

std::int32_t CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType type, std::int32_t avatarLevel) {
    const auto& newPlayer = GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData();
    const std::int32_t increase = type == CurrencyType::Energy ? std::max(0, avatarLevel - 1) : avatarLevel / 30;
    return newPlayer.StartCurrencies().GetResource(type) + increase;
}

}  // namespace Qarn
