/*
 * Sells things for gems. BuyWithGems asks first and goes on to PayWithGems once its popup has
 * closed, while chests go to PayWithGems directly. The payment checks the save and the balance,
 * then takes the gems and gives the goods in one step. Offers for real money leave this path and
 * go to the IAP manager.
 */
#include "ui/purchases/BuyWithGems.h"

#include <utility>

#include "audio/AudioManager.h"
#include "config/LibChestsData.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Qarn {

namespace {

// Calls the function when the popup has closed.
UI::YesNoPopupConfig::Action CloseAndCall(std::function<void()> next) {
    return [next = std::move(next)](UI::YesNoPopup& popup) {
        // Set before Close, so the function is in place however soon the popup finishes closing.
        if (next) popup.SetCloseFinished(next);
        popup.Close();
    };
}

}  // namespace

void BuyWithGems(const GemsPurchase& purchase) {
    UI::YesNoPopupConfig config;
    config.titleConfig = {purchase.titleKey};
    config.rawMessage = purchase.gems;
    config.resourceIconSpriteName = "ui/resource_ingame_crystals";
    // The purchase is copied, since the player answers after this function has returned and the
    // caller's object may be gone.
    config.onYesAction = CloseAndCall([purchase] { PayWithGems(purchase); });
    config.onNoAction = CloseAndCall(purchase.onCancelled);
    UI::OpenYesNoPopup(config);
}

void PayWithGems(const GemsPurchase& purchase) {
    // Ends without calling any of the actions, so a caller can't count on hearing back.
    if (!AccountManager::CanChangePlayerSave()) return;
    AudioManager& audio = *GameManager::Instance()->AudioManager();
    PlayerSaveData& save = *GameManager::PlayerSave();
    // The balance is checked at the payment and not when the question opens, as it can change in
    // between.
    if (!save.IsEnoughCurrency(CurrencyType::Gems, purchase.gems)) {
        audio.PlaySfx(SFX::BUZZ);
        OpenNotEnoughGemsPopup(purchase.onBuyGems);
        return;
    }
    audio.PlaySfx(SFX::PAY_WITH_GEMS);
    const GlobalNotifier::Hold hold;
    save.SubtractCurrency(CurrencyType::Gems, purchase.gems, purchase.logContext);
    // Called without a test, so each purchase must set it. The other two actions may be empty.
    purchase.onSucceeded();
}

void BuySpecialOffer(const SpecialOfferContent& offer, GemsPurchase::Action onBuyGems) {
    const auto item = offer.GetItem();
    if (!item) return;
    if (item->paymentMethod.type == PaymentMethodType::IAP) {
        GameManager::Instance()->IAPManager()->Purchase(item->paymentMethod.iapId);
        return;
    }
    const auto give = [offer] {
        ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(SpecialOffersManager::GiveGoods(offer));
    };
    BuyWithGems({.titleKey = item->titleKey,
                 .gems = item->paymentMethod.gemsCost,
                 .logContext = "PurchaseSpecialOfferWithGems",
                 .onSucceeded = give,
                 .onBuyGems = std::move(onBuyGems)});
}

void BuyChests(const GameConfigs::LibChest& chest, std::int32_t quantity) {
    // The chest can be captured by reference because PayWithGems calls the function before it
    // returns. Three chests at 100 gems cost 3 * 100 = 300.
    PayWithGems({.gems = quantity * chest.gemCost, .logContext = "PurchaseChest", .onSucceeded = [&chest, quantity] {
                     PlayerSaveData& save = *GameManager::PlayerSave();
                     save.GetChestsSaveData().AddChest(chest.id, quantity);
                     if (chest.id == ChestId::WITH_2_STAR_GUARANTEED)
                         save.GetPlayerTracker().PremiumChestReport(quantity);
                 }});
}

UI::TextMessagePopup& OpenNotEnoughGemsPopup(const std::function<void()>& onBuyGems) {
    constexpr const char* Title = "UI_BUYMOREGEMS_TITLE";
    if (!onBuyGems) return UI::OpenTextMessagePopup(UI::TextMessageConfig{{Title}, {"UI_MENUTOPBAR_GEMS_TEXT"}});
    UI::YesNoPopupConfig config;
    config.titleConfig = {Title};
    config.messageConfig = {"UI_BUYMOREGEMS_TEXT"};
    config.onYesAction = CloseAndCall(onBuyGems);
    config.onNoAction = CloseAndCall({});
    return UI::OpenYesNoPopup(config);
}

}  // namespace Qarn
