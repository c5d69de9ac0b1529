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

struct SpecialOfferContent;
namespace GameConfigs {
struct LibChest;
}

// Something that the player pays for with what they have.
struct Purchase {
    using Action = std::function<void()>;

    std::string titleKey = {};  // of the question
    RewardItem price;           // a currency, or a material such as the shards of an assault
    std::string logContext;     // for the player's log, such as "PurchaseChest"
    Action onSucceeded;         // gives the player what they bought, in the same step as the price is taken
    Action onCancelled = {};
    Action onBuyGems = {};  // the player lacks gems and wants to buy some
};

// Returns what is for sale now. An offer can end, sell out or change its price while the player looks at it. If there
// is nothing to buy any more, it tells the player why and returns none.
using Offer = std::function<std::optional<Purchase>()>;

// Sells the offer at the second tap on the button, if the price is still that of the first. Says what is missing
// instead, if the player can't pay.
void PayOnSecondTap(Engine::Button& button, Offer offer);
// Asks in a popup whether the player wants to pay the price, and then calls Pay.
void AskToPay(const Purchase& purchase);
// Takes the price at once, or says what is missing.
void Pay(const Purchase& purchase);

// Sells an offer for its price, which is in gems or real money, and shows what was in it.
void BuySpecialOffer(const SpecialOfferContent& offer, Purchase::Action onBuyGems = {});

// Describes the purchase of some chests of a kind.
Purchase ChestPurchase(const GameConfigs::LibChest& chest, std::int32_t quantity, Purchase::Action onBought = {});

// Tells the player that gems are missing. With a function for "yes", it asks whether they want to buy some.
UI::TextMessagePopup& OpenNotEnoughGemsPopup(const std::function<void()>& onBuyGems = {});

}  // namespace Qarn
