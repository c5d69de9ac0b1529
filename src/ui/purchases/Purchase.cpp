#include "ui/purchases/Purchase.h"

#include <utility>

#include "audio/AudioManager.h"
#include "config/LibChestsData.h"
#include "engine/ui/controls/Button.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/popups/CustomClosablePopup.h"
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

static bool CanPay(const RewardItem& price) { return price.OwnedCount() >= price.count; }

static void TellWhatIsMissing(const Purchase& purchase) {
    const RewardItem& price = purchase.price;
    GameManager::Instance()->AudioManager()->PlaySfx(SFX::BUZZ);
    if (price.type == RewardItemType::GEMS) {
        OpenNotEnoughGemsPopup(purchase.onBuyGems);
        return;
    }
    UI::OpenTextMessagePopup(
        UI::TextMessageConfig{{price.NameKey()}, {"UI_PRICE_MISSING_TEXT", {price.count - price.OwnedCount()}}});
}

void PayOnSecondTap(Engine::Button& button, Offer offer) {
    button.Clicked.Add(&button, [&button, offer = std::move(offer), shown = std::optional<RewardItem>()]() mutable {
        const std::optional<Purchase> purchase = offer();
        if (!purchase) return;
        if (!CanPay(purchase->price)) return TellWhatIsMissing(*purchase);
        UI::TooltipManager& tooltips = *UI::TooltipManager::Instance();
        const std::optional<RewardItem> confirmed = std::exchange(shown, purchase->price);
        if (!tooltips.ConfirmToolTip(button)) return;
        if (confirmed == purchase->price) return Pay(*purchase);
        tooltips.ConfirmToolTip(button);
    });
}

void AskToPay(const Purchase& purchase) {
    UI::YesNoPopupConfig config;
    config.titleConfig = {purchase.titleKey};
    config.item = purchase.price;
    config.onYesAction = CloseAndCall([purchase] { Pay(purchase); });
    config.onNoAction = CloseAndCall(purchase.onCancelled);
    UI::OpenYesNoPopup(config);
}

void Pay(const Purchase& purchase) {
    if (!AccountManager::CanChangePlayerSave()) return;
    if (!CanPay(purchase.price)) return TellWhatIsMissing(purchase);
    if (purchase.price.type == RewardItemType::GEMS) {
        GameManager::Instance()->AudioManager()->PlaySfx(SFX::PAY_WITH_GEMS);
    }
    const GlobalNotifier::Hold hold;
    purchase.price.SubtractFromPlayerSave(purchase.logContext);
    purchase.onSucceeded();
}

void BuySpecialOffer(const SpecialOfferContent& offer, Purchase::Action onBuyGems) {
    const auto item = offer.GetItem();
    if (!item) return;
    if (item->paymentMethod.type == PaymentMethodType::IAP) {
        GameManager::Instance()->IAPManager()->Purchase(item->paymentMethod.iapId);
        return;
    }
    const auto give = [offer] {
        ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(SpecialOffersManager::GiveGoods(offer));
    };
    AskToPay({.titleKey = item->titleKey,
              .price = {RewardItemType::GEMS, item->paymentMethod.gemsCost, {}},
              .logContext = "PurchaseSpecialOfferWithGems",
              .onSucceeded = give,
              .onBuyGems = std::move(onBuyGems)});
}

Purchase ChestPurchase(const GameConfigs::LibChest& chest, std::int32_t quantity, Purchase::Action onBought) {
    return {.price = {RewardItemType::GEMS, quantity * chest.gemCost, {}},
            .logContext = "PurchaseChest",
            .onSucceeded = [&chest, quantity, onBought = std::move(onBought)] {
                PlayerSaveData& save = *GameManager::PlayerSave();
                save.GetChestsSaveData().AddChest(chest.id, quantity);
                if (chest.id == ChestId::WITH_2_STAR_GUARANTEED) save.GetPlayerTracker().PremiumChestReport(quantity);
                if (onBought) onBought();
            }};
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
