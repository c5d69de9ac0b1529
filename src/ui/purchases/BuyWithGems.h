#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/messages/YesNoPopup.h"

namespace Qarn {

struct SpecialOfferContent;
namespace GameConfigs {
struct LibChest;
}

// Something that costs gems.
struct GemsPurchase {
    using Action = std::function<void()>;

    std::string titleKey = {};  // of the question
    std::int32_t gems = 0;
    std::string logContext;  // for the player's log, such as "PurchaseChest"
    Action onSucceeded;      // gives the player what they bought, in the same step as the gems are taken
    Action onCancelled = {};
    Action onBuyGems = {};  // the player lacks gems and wants to buy some
};

// Asks whether the player wants to pay the price, and then calls PayWithGems.
void BuyWithGems(const GemsPurchase& purchase);
// Takes the gems at once, or says that they are missing. For buttons that ask for a second tap: see ConfirmToolTip.
void PayWithGems(const GemsPurchase& purchase);
// Sells an offer for its price, which is in gems or real money, and shows what was in it.
void BuySpecialOffer(const SpecialOfferContent& offer, GemsPurchase::Action onBuyGems = {});

// Sells chests, or says that gems are missing.
void BuyChests(const GameConfigs::LibChest& chest, std::int32_t quantity);

// Tells the player that gems are missing. With a function for "yes", it asks whether they want to buy some.
UI::TextMessagePopup& OpenNotEnoughGemsPopup(const std::function<void()>& onBuyGems = {});

}  // namespace Qarn
