#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/base/DateTime.h"
#include "save/SpecialOffersSaveData.h"
#include "shop/PaymentMethod.h"
#include "shop/offers/OfferType.h"

namespace Qarn {

namespace GameConfigs {
struct LibSpecialGift;
struct LibStarterKit;
struct LibTimedOffer;
}  // namespace GameConfigs

// An offer or a gift of the shop, whatever its kind is: all that its tile shows, and what the player pays.
struct ShopOffer {
    OfferType type = OfferType::UNDEFINED;
    std::string id;  // the slot of a special offer, the id of a gift, or the store's product
    std::string titleKey, textKey;
    std::string theme;  // the colour of its box: "gold"
    RewardItemList rewards;

    std::optional<PaymentMethod> payment = {};  // gifts have none
    std::int32_t savingPercent = 0;
    std::int32_t vipPoints = 0;                       // that the purchase brings
    std::int32_t stock = 0;                           // how often the player can still buy it; 0 if that isn't limited
    std::int32_t requiredVipLevel = 0;                // to take a gift
    Engine::DateTime endDate = {};                    // not set if it stays
    SpecialOfferSlot slot = SpecialOfferSlot::Daily;  // of a special offer, and what it is made from
    SpecialOfferContent content = {};

    static std::optional<ShopOffer> Of(SpecialOfferSlot slot);
    static std::optional<ShopOffer> Of(const GameConfigs::LibSpecialGift& gift);
    static ShopOffer Of(const std::string& productId, const GameConfigs::LibTimedOffer& offer);
    static ShopOffer Of(const GameConfigs::LibStarterKit& kit);

    // Returns what the shop shows now, in its order: also special offers that the device's store doesn't have, and
    // gifts for higher VIP levels.
    static std::vector<ShopOffer> GetAll();
    // Returns none if the offer is over or sold out. A special offer isn't another one that has taken its slot.
    std::optional<ShopOffer> FindCurrent() const;

    bool IsSame(const ShopOffer& other) const {
        return type == other.type && id == other.id && content.IsSame(other.content);
    }
    Engine::TimeSpan TimeLeft() const;

    // The shop counts offers that the player hasn't seen. It counts gifts until they are taken.
    bool HasBeenSeen() const;
    void MarkSeen() const;
};

}  // namespace Qarn
