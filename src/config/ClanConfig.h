#pragma once

#include <algorithm>
#include <cstdint>

namespace Qarn {

// The rules of clans. Materials are counted in tokens when members give them to each other.
struct ClanConfig {
    static constexpr std::int32_t ProtocolVersion = 16;
    static constexpr std::int32_t ClanMaterialRequestExpirationPeriod =
        691200;                                                              // seconds that a donation is remembered
    static constexpr std::int32_t ClanMaterialRequestWaitingPeriod = 21600;  // seconds from one request to the next
    static constexpr std::int32_t ClanChestTokenPrice = 1000;
    static constexpr std::int32_t ClanFeatureOpensUpAtAvatarLevel = 3;
    static constexpr std::int32_t ClanTokenToGoldRatio = 90;  // gold for each token, unless the configuration says more
    static constexpr std::int32_t CREDIT_TO_GOLD_CONVERSION_VALUE = 350;  // the same for a clan credit

    // Tokens for one piece of a material.
    static constexpr std::int32_t MaterialTierToClanTokenRatio(std::int32_t tier) {
        return tier == 1 ? 1 : tier == 2 ? 2 : tier == 3 ? 5 : 10;
    }

    // Most tokens of a request, of a donation, and of all donations of a day. The bonus is a percentage.
    static constexpr std::int32_t ClanMaterialGiftRequestTokenQuota(std::int32_t avatarLevel, std::int32_t vipBonus) {
        return Quota(avatarLevel, vipBonus, 50);
    }
    static constexpr std::int32_t ClanMaterialGiftSendTokenQuota(std::int32_t avatarLevel, std::int32_t vipBonus) {
        return Quota(avatarLevel, vipBonus, 12);
    }
    static constexpr std::int32_t ClanMaterialGiftDailyTokenQuota(std::int32_t avatarLevel, std::int32_t vipBonus) {
        return Quota(avatarLevel, vipBonus, 250);
    }

private:
    static constexpr std::int32_t Quota(std::int32_t avatarLevel, std::int32_t vipBonus, std::int32_t base) {
        const std::int32_t step = std::min(5, avatarLevel / 10);
        return (vipBonus + 100) * ((step * base + base * 5) / 5) / 100;
    }
};

}  // namespace Qarn
