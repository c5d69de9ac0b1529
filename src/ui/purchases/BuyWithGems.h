#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/messages/YesNoPopup.h"

namespace Qarn {

struct SpecialOfferContent;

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

// Asks whether the player wants to pay the price, and then takes the gems.
void BuyWithGems(const GemsPurchase& purchase);
// The same without a question.
void ConfirmGemsPurchase(const GemsPurchase& purchase);
// Sells an offer for its price, which is in gems or real money, and shows what was in it.
void BuySpecialOffer(const SpecialOfferContent& offer, GemsPurchase::Action onBuyGems = {});

// These tell the player what they lack, and where it comes from. With a function for "yes", the first one asks whether
// they want to buy gems.
UI::TextMessagePopup& OpenNotEnoughGemsPopup(const std::function<void()>& onBuyGems = {});
UI::TextMessagePopup& OpenBuyGoldPopup();

}  // namespace Qarn
