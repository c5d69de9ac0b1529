/*
 * Fills two popups about subscriptions for gems: one explains what was bought, the other sells a
 * subscription again. In the renewal popup, OnCreate connects the button and the event, and Init
 * then finds the product that a tap will buy. A tap only starts the purchase; the popup stays open
 * until the event of a completed one arrives.
 */
#include "ui/purchases/GemsAnnuityPopups.h"

#include <fmt/format.h>

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/purchases/IAPManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ShopGemsAnnuityAwardedContentInfoPopup);
ENGINE_COMPONENT(ShopGemsAnnuityRenewalPopup);

void ShopGemsAnnuityAwardedContentInfoPopup::Init(const AwardedContent& content) {
    const auto* annuity = Configuration().AnnuitiesData().GetGemsAnnuity(content.gemsAnnuityId);
    // The labels keep what the template gave them if the id is unknown.
    if (!annuity) return Brimwick::Logging::LogErrorFormat("Unknown annuity {0}", content.gemsAnnuityId);
    Part<Label>("Now").SetKey({"SHOP_SUBSCRIPTION_GEMS_NOW"}, {content.gemsAmountOnPurchase});
    Part<Label>("Daily").SetKey({"SHOP_SUBSCRIPTION_GEMS_DAILY"}, {annuity->gemsPerDay, annuity->durationDays});
    // The total covers the full duration: 500 gems now and 100 a day for 30 days make 500 + 100 *
    // 30 = 3500.
    Part<Label>("Total").SetKey({"SHOP_SUBSCRIPTION_GEMS_TOTAL"},
                                {content.gemsAmountOnPurchase + annuity->gemsPerDay * annuity->durationDays});
}

void ShopGemsAnnuityRenewalPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    // The function reads productId_ at the tap, so it can be added before Init has set the id.
    Part<Engine::Button>("Buy").Clicked.Add(this,
                                            [this] { GameManager::Instance()->IAPManager()->Purchase(productId_); });
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(DisplayClaimedPurchaseCompleteEvent::Name, [this](const auto&) { Close(); });
}

void ShopGemsAnnuityRenewalPopup::Init(const GameConfigs::LibGemsAnnuity& annuity) {
    const auto* item = Configuration().ShopItemsData().FindShopGemsAnnuityShopItem(annuity.id);
    const auto* product = item ? GameManager::Instance()->IAPManager()->GetProduct(item->productIdentifier) : nullptr;
    // This one check covers both lookups, as the product is only searched for when the item
    // exists. Below it, item and product are both set.
    if (!product) return Brimwick::Logging::LogErrorFormat("The annuity {0} isn't sold", annuity.id);
    productId_ = product->id;
    const std::int32_t total = item->content.gemsAmountOnPurchase + annuity.gemsPerDay * annuity.durationDays;
    Part<Label>("Info").SetKey({"SHOP_SUBSCRIPTION_GEMS_RENEWAL"}, {total, annuity.durationDays});
    Part<Label>("VipPoints/Number").SetText(fmt::format("+{}", item->vipPoints));
    Part<Label>("Buy/Content/Text").SetText(product->priceText);
}

void OpenShopGemsAnnuityAwardedContentInfoPopup(const AwardedContent& content) {
    UI::OpenPopup<ShopGemsAnnuityAwardedContentInfoPopup>(content);
}

ShopGemsAnnuityRenewalPopup& OpenShopGemsAnnuityRenewalPopup(const GameConfigs::LibGemsAnnuity& annuity) {
    return UI::OpenPopup<ShopGemsAnnuityRenewalPopup>(annuity);
}

}  // namespace Qarn
