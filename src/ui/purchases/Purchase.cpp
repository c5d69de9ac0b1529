/*
 * Carries out purchases whose price is a reward item, such as gems or gold. The player confirms by
 * a second tap or in a popup, and both ways ask the Offer function again, so a price that has
 * changed is shown anew and not simply taken. Both end in Pay, which checks the price, takes it
 * and gives the goods. Shop offers use the popup, except gifts, which are claimed directly, and
 * offers for real money, which go to the IAP manager.
 */
#include "ui/purchases/Purchase.h"

#include <memory>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/chests/ChestsUtils.h"
#include "config/LibChestsData.h"
#include "engine/ui/controls/Button.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/NewShopGameStateData.h"
#include "shop/VipManager.h"
#include "shop/offers/ShopOffer.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/GemPacks.h"
#include "shop/purchases/IAPManager.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

namespace {

// Calls the function when the popup has closed.
UI::YesNoPopupConfig::Action CloseAndCall(std::function<void()> next) {
    return [next = std::move(next)](UI::YesNoPopup& popup) {
        if (next) popup.SetCloseFinished(next);
        popup.Close();
    };
}

}  // namespace

static void TellWhatIsMissing(const Purchase& purchase) {
    // Runs before any message opens, so that a popup that closes itself here doesn't do so after
    // the message has appeared.
    if (purchase.onRefused) purchase.onRefused();
    const RewardItem& price = purchase.price;
    Audio().PlaySfx(SFX::BUZZ);
    if (price.type == RewardItemType::GEMS) {
        OpenNotEnoughGemsPopup();
        return;
    }
    // If gold chests aren't available, the shop is no help, and gold falls through to the general
    // message at the end.
    if (price.type == RewardItemType::GOLD && ChestsUtils::IsAvailable(ChestAvailabilityType::GOLD)) {
        OpenBuyGoldPopup();
        return;
    }
    if (price.type == RewardItemType::CLAN_QUESTS_CREDITS) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_CLANLAYER_QUESTS_NOT_ENOUGH_CREDITS_TITLE"},
                                                       {"UI_CLANLAYER_QUESTS_NOT_ENOUGH_CREDITS_TEXT"}});
        return;
    }
    // Names the missing amount and not the price: with a price of 500 and 120 owned, it says 380.
    UI::OpenTextMessagePopup(
        UI::TextMessageConfig{{price.NameKey()}, {"UI_PRICE_MISSING_TEXT", {price.count - price.OwnedCount()}}});
}

// An exact match is enough to pay. A refusal has already been told to the player when this returns
// false, so callers add no message of their own.
bool CheckPrice(const Purchase& purchase) {
    const bool canPay = purchase.price.OwnedCount() >= purchase.price.count;
    if (!canPay) TellWhatIsMissing(purchase);
    return canPay;
}

void PayOnSecondTap(Engine::Button& button, Offer offer) {
    // The handler keeps the price last shown between taps. It belongs to the button that it refers
    // to.
    button.Clicked.Add(&button, [&button, offer = std::move(offer), shown = std::optional<RewardItem>()]() mutable {
        const std::optional<Purchase> purchase = offer();
        if (!purchase) return;
        UI::TooltipManager& tooltips = *UI::TooltipManager::Instance();
        // Stores the new price and takes out the one from the tap before. If 100 was shown and the
        // price is still 100, a confirmed tap pays. If it is now 150, the two differ and nothing
        // is taken.
        const std::optional<RewardItem> confirmed = std::exchange(shown, purchase->price);
        if (!tooltips.ConfirmToolTip(button)) return;
        if (confirmed == purchase->price) return Pay(*purchase);
        // Asks again for the changed price. The next confirmed tap compares 150 with 150 and can
        // pay.
        tooltips.ConfirmToolTip(button);
    });
}

void AskToPay(const Offer& offer) {
    const std::optional<Purchase> purchase = offer();
    if (!purchase) return;
    UI::YesNoPopupConfig config;
    config.titleConfig = {purchase->titleKey};
    config.messageConfig = {purchase->textKey};
    config.item = purchase->price;
    // Offer and price are copied, as this runs when the popup has closed and AskToPay has long
    // returned.
    config.onYesAction = CloseAndCall([offer, price = purchase->price] {
        const std::optional<Purchase> current = offer();
        if (!current) return;
        // A changed price opens a new question with the new amount, and this repeats until the
        // player agrees to a price that still holds.
        current->price == price ? Pay(*current) : AskToPay(offer);
    });
    config.onNoAction = CloseAndCall({});
    UI::OpenYesNoPopup(config);
}

void Pay(const Purchase& purchase) {
    // The save is checked first, so a player whose save can't change now isn't told that something
    // is missing.
    if (!AccountManager::CanChangePlayerSave() || !CheckPrice(purchase)) return;
    if (purchase.price.type == RewardItemType::GEMS) {
        Audio().PlaySfx(SFX::PAY_WITH_GEMS);
    }
    // Lives until the function returns, and so spans both taking the price and giving the goods.
    const GlobalNotifier::Hold hold;
    purchase.price.SubtractFromPlayerSave(purchase.logContext);
    purchase.onSucceeded();
}

static void ClaimGift(const ShopOffer& gift) {
    if (VipManager::VipLevel() < gift.requiredVipLevel) {
        Audio().PlaySfx(SFX::BUZZ);
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{gift.titleKey}, {"SHOP_GIFT_LOCKED", {gift.requiredVipLevel}}});
        return;
    }
    // An empty list means that there is nothing to show, so no popup opens.
    const RewardItemList rewards = SpecialGifts::Claim(gift.id);
    if (!rewards.empty()) ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(rewards);
}

// Returns the offer as it is now. Tells the player if it is over or sold out.
static std::optional<ShopOffer> FindCurrent(const ShopOffer& offer) {
    std::optional<ShopOffer> current = offer.FindCurrent();
    if (!current) UI::OpenTextMessagePopup(UI::TextMessageConfig{{offer.titleKey}, {"SHOP_OFFER_OVER"}});
    return current;
}

void BuyOffer(const ShopOffer& offer) {
    const std::optional<ShopOffer> current = FindCurrent(offer);
    if (!current) return;
    // An offer without payment is a gift. This must come before the lines that read the payment.
    if (!current->payment) return ClaimGift(*current);
    if (current->payment->type == PaymentMethodType::IAP) {
        GameManager::Instance()->IAPManager()->Purchase(current->payment->iapId);
        return;
    }
    // Looks the offer up again each time it is called, so an offer that ends while the popup is
    // open isn't sold.
    AskToPay([offer]() -> std::optional<Purchase> {
        const std::optional<ShopOffer> sold = FindCurrent(offer);
        // FindCurrent has already told the player, so the purchase just ends here.
        if (!sold) return {};
        // Content and price come from the same lookup, so the player gets what the confirmed price
        // was for.
        const auto give = [content = sold->content] {
            ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(SpecialOffersManager::GiveGoods(content));
        };
        return Purchase{.titleKey = sold->textKey,
                        .price = {RewardItemType::GEMS, sold->payment->gemsCost, {}},
                        .logContext = "PurchaseSpecialOfferWithGems",
                        .onSucceeded = give};
    });
}

Purchase ChestPurchase(const GameConfigs::LibChest& chest, std::int32_t quantity, Purchase::Action onBought) {
    // The chest is held by reference, so it must outlive the purchase. The price is for all chests
    // together: 3 at 200 gems cost 600.
    return {.price = {RewardItemType::GEMS, quantity * chest.gemCost, {}},
            .logContext = "PurchaseChest",
            .onSucceeded = [&chest, quantity, onBought = std::move(onBought)] {
                PlayerSaveData& save = PlayerSave();
                save.GetChestsSaveData().AddChest(chest.id, quantity);
                if (chest.id == ChestId::WITH_2_STAR_GUARANTEED) save.GetPlayerTracker().PremiumChestReport(quantity);
                // Called after the chests are in the save, so the caller can close its popup or
                // read the new count.
                if (onBought) onBought();
            }};
}

static UI::TextMessagePopup& AskToVisitShop(const char* titleKey, const char* icon, const NewShopGameStateData& page) {
    UI::YesNoPopupConfig config;
    config.titleConfig = {titleKey};
    config.messageConfig = {"UI_BUYMOREGEMS_TEXT"};
    config.resourceIconSpriteName = icon;
    // The page is copied into the function and again into a new shared object for the change of
    // state, since the argument is gone by then.
    config.onYesAction = CloseAndCall([page] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(page));
    });
    config.onNoAction = CloseAndCall({});
    return UI::OpenYesNoPopup(config);
}

UI::TextMessagePopup& OpenNotEnoughGemsPopup() {
    constexpr const char* Title = "UI_BUYMOREGEMS_TITLE";
    // Both must hold: the shop can be entered now, and it has gems to give. Otherwise the player
    // gets a plain message without a question.
    if (GameManager::Instance()->CanEnterState(GameStateId::Shop) && CanGetGemsInShop()) {
        return AskToVisitShop(Title, "ui/resource_ingame_crystals", NewShopGameStateData(ShopCategory::Gems));
    }
    return UI::OpenTextMessagePopup(UI::TextMessageConfig{{Title}, {"UI_GEMS_WITHOUT_SHOP"}});
}

UI::TextMessagePopup& OpenBuyGoldPopup() {
    return AskToVisitShop("UI_FUSEEVOLVECARDUPGRADELAYER_INSUFFICIENT_GOLD_TITLE", "ui/resource_gold",
                          NewShopGameStateData(ChestId::GOLD));
}

}  // namespace Qarn
