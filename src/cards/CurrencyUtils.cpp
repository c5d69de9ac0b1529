/*
 * Computes the cap of a regenerating currency from a new player's starting amount, the avatar's
 * level and the current VIP bonus; other currencies log an error and give 0.
 */
#include "cards/CurrencyUtils.h"

#include <algorithm>

#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shop/VipManager.h"

namespace Qarn {

std::int32_t CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType type, std::int32_t avatarLevel) {
    if (type != CurrencyType::Energy && type != CurrencyType::BattleTicket) {
        Brimwick::Logging::LogErrorFormat("Failed to get max currency for level with currency type: {0}",
                                          Engine::Enum::Describe(type));
        return 0;
    }
    const auto& newPlayer = Configuration().DefaultPlayerSaveData();
    const GameConfigs::LibVIP& vip = VipManager::CurrentVip();
    // At level 61, energy gains 60 and tickets gain 61 / 30 = 2 by integer division, each plus its
    // VIP bonus.
    const std::int32_t increase = type == CurrencyType::Energy ? std::max(0, avatarLevel - 1) + vip.energyCapBonus
                                                               : avatarLevel / 30 + vip.battleTicketCapBonus;
    return newPlayer.StartCurrencies().GetResource(type) + increase;
}

}  // namespace Qarn
