#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Enum.h"
#include "save/SpecialOffersSaveData.h"

namespace Qarn {

namespace GameConfigs {
struct LibGemsAnnuity;
}

ENGINE_ENUM(RewardableIAPType, std::int32_t, SHOP_CREDITS, SHOP_GEMS_ANNUITY, SHOP_GEMS, SPECIAL_OFFER, STARTER_KIT,
            TIMED_OFFER, SHOP_SHARDS)

// What a product of the store gives the player.
struct Rewardable {
    RewardableIAPType type = RewardableIAPType::SHOP_GEMS;
    std::string productId;
    RewardItemList rewards;
    const GameConfigs::LibGemsAnnuity* annuity = nullptr;  // pays from tomorrow on, for SHOP_GEMS_ANNUITY
    SpecialOfferContent offer;                             // for SPECIAL_OFFER

    // Returns what the player would get now: the first packs of gems bring more. Rewards that are left to chance are
    // drawn. Returns none if the game doesn't know the product, or can't give a part of it.
    static std::optional<Rewardable> Of(std::string_view productId);

    void GiveToPlayer() const;
};

}  // namespace Qarn
