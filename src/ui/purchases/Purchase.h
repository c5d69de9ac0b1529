#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "cards/rewards/RewardItem.h"
#include "ui/messages/YesNoPopup.h"

namespace Engine {
class Button;
}

namespace Qarn {

struct ShopOffer;
namespace GameConfigs {
struct LibChest;
}

// Something that the player pays for with what they have.
struct Purchase {
    using Action = std::function<void()>;

    std::string titleKey = {}, textKey = {};  // of the question
    RewardItem price;                         // a currency, or a material such as the shards of an assault
    std::string logContext;                   // for the player's log, such as "PurchaseChest"
    Action onSucceeded;     // gives the player what they bought, in the same step as the price is taken
    Action onRefused = {};  // called if the player can't pay, before they are told what is missing
};

// Returns what is for sale now. An offer can end, sell out or change its price while the player looks at it. If there
// is nothing to buy any more, it tells the player why and returns none.
using Offer = std::function<std::optional<Purchase>()>;

// Sells the offer at the second tap on the button, if the price is still that of the first. If the player can't pay,
// the second tap says what is missing.
void PayOnSecondTap(Engine::Button& button, Offer offer);
// Returns whether the player can pay. If not, it says what is missing.
bool CheckPrice(const Purchase& purchase);
// Asks in a popup whether the player wants to pay the price. Asks again what is for sale before it calls Pay.
void AskToPay(const Offer& offer);
// Takes the price at once, or says what is missing.
void Pay(const Purchase& purchase);

// Sells an offer of the shop for its price, which is in gems or real money, or gives a gift. Shows what was in it. If
// the player can't have it any more, it tells them so.
void BuyOffer(const ShopOffer& offer);

// Describes the purchase of some chests of a kind.
Purchase ChestPurchase(const GameConfigs::LibChest& chest, std::int32_t quantity, Purchase::Action onBought = {});

// Tells the player that gems or gold are missing, and asks whether they want some. "Yes" leads to the shop: to its
// gems, or to the golden chest. Where no gems are sold, it only tells where players find some.
UI::TextMessagePopup& OpenNotEnoughGemsPopup();
UI::TextMessagePopup& OpenBuyGoldPopup();

}  // namespace Qarn
