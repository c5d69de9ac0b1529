#pragma once

#include <string_view>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "shop/offers/ShopOffer.h"

namespace Qarn {

// Component of ui/ShopOffer: the tile of an offer or a gift, in the shop and in popups. Its button sells or gives what
// the player sees, if they still can have it.
class ShopOfferItemView final : public Engine::Component {
public:
    // More rewards than these are behind the last cell.
    static constexpr std::size_t MAX_REWARD_ITEMS = 6;

    void Init(const ShopOffer& offer);
    const ShopOffer& Offer() const { return offer_; }

    // The box of a theme, which is a colour. An unknown one gets the default.
    static Engine::Sprite BoxOf(std::string_view theme);

    void OnCreate() override;

private:
    void DrawRewards();
    void DrawButton();
    void DrawTimeLeft();

    ShopOffer offer_;
};

// Component of ui/MoreRewards, which lists all rewards of an offer.
class SeeAllRewardsItem final : public Engine::Component {
public:
    void Init(const RewardItemList& rewards);
};

}  // namespace Qarn
