/*
 * Fills one tile that sells gems, either a plain pack or an annuity that pays out daily, and
 * handles its buy button. Init chooses DrawGems or DrawGemsAnnuity by the type of the content, and
 * DrawButton then serves both. Nothing here redraws the tile later, so a change in the store or in
 * the annuities shows up once a tile is initialized anew. The shop item is kept by address and
 * must outlive the view.
 */
#include "screens/shop/ShopItemView.h"

#include <fmt/format.h>

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/purchases/GemsAnnuityPopups.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ShopItemView);

void ShopItemView::Init(const GameConfigs::LibShopItem& item) {
    shopItem_ = &item;
    Object().SetName(item.productIdentifier);
    Part<Label>("Title").SetKey({item.titleKey});
    Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find("stage/" + item.spriteName));
    Part<Label>("VipPoints/Number").SetText(VipManager::GetVipPointsFormat(item.vipPoints));
    // The points are hidden if there are none, or if the item isn't sold.
    Part("VipPoints").SetActive(item.vipPoints > 0 && IAPManager::IsSold(item.productIdentifier));
    const bool isAnnuity = item.content.type == AwardedContentType::ShopGemsAnnuity;
    isAnnuity ? DrawGemsAnnuity() : DrawGems();
    Part("Info").SetActive(isAnnuity);
    Part<Engine::Button>("Info").Clicked.Add(
        this, [this] { OpenShopGemsAnnuityAwardedContentInfoPopup(shopItem_->content); });
    DrawButton();
    Part<Engine::Button>("Buy").Clicked.Add(this, &ShopItemView::HandleButton);
}

void ShopItemView::DrawGems() {
    const std::int32_t usual = shopItem_->content.baseQuantity;
    const auto product = Rewardable::Of(shopItem_->productIdentifier);
    // Takes the amount that the product gives now, read from its first reward, which has to exist.
    // Without a product the base quantity is shown.
    const std::int32_t count = product ? product->rewards.front().count : usual;
    Part<Label>("Gems/Number").SetText(FormatUtils::FormatNumber(count));
    // The comparison with the usual amount and the bonus appear only if there is more than usual.
    // An equal or smaller count hides both.
    Part("Text").SetActive(count > usual);
    Part<Label>("Text").SetKey({"SHOP_GEMS_INSTEAD_OF"}, {usual});
    Part("Bonus").SetActive(count > usual);
    // Whole percent, rounded down: 400 instead of 300 gives 100 * 100 / 300 = 33. The check for
    // zero prevents a division by it. The product is computed in 32 bits, so the difference has to
    // stay below about 21 million.
    Part<Label>("Bonus/Text").SetText(fmt::format("+{}%", usual > 0 ? (count - usual) * 100 / usual : 0));
}

void ShopItemView::DrawGemsAnnuity() {
    const AwardedContent& content = shopItem_->content;
    const auto* annuity = Configuration().AnnuitiesData().GetGemsAnnuity(content.gemsAnnuityId);
    // An unknown annuity counts as 0 days with 0 gems, which leaves just the amount paid on
    // purchase.
    const std::int32_t days = annuity ? annuity->durationDays : 0, daily = annuity ? annuity->gemsPerDay : 0;
    // The total over the whole term: 500 at once and 100 a day for 30 days shows 3500.
    Part<Label>("Gems/Number").SetText(FormatUtils::FormatNumber(content.gemsAmountOnPurchase + daily * days));
    Part<Label>("Text").SetKey({"SHOP_SUBSCRIPTION_GEMS_CONTENT"}, {content.gemsAmountOnPurchase, daily, days});
    Part("Bonus").SetActive(false);
}

void ShopItemView::DrawButton() {
    const AnnuitiesSaveData& annuities = PlayerSave().GetAnnuitiesSaveData();
    const std::string& annuity = shopItem_->content.gemsAnnuityId;
    const auto* product = GameManager::Instance()->IAPManager()->GetProduct(shopItem_->productIdentifier);
    auto& text = Part<Label>("Buy/Content/Text");
    const bool isRunning = annuities.HasGemsAnnuity(annuity);
    // A running annuity comes before the price, so the button shows the time left even if the
    // store has the product.
    if (isRunning) {
        text.SetMarkup(FormatUtils::FormatTimeSpan(Engine::TimeSpan::FromDays(annuities.GetDaysLeft(annuity))).text);
    } else if (product) {
        text.SetText(product->priceText);
    } else {
        text.SetKey({"SHOP_ITEM_UNAVAILABLE"});
    }
    Part("Buy/Content/Icon").SetActive(isRunning);
    Part<Engine::Image>("Buy/Content/Icon").SetSprite(Engine::Sprite::Find("ui/clock"));
    Part<Engine::Button>("Buy").SetGrey(isRunning);
    // While an annuity runs, the button is grey but can be tapped, so that HandleButton can say
    // why it isn't for sale. With neither an annuity nor a product it is disabled.
    Part<Engine::Button>("Buy").SetInteractable(isRunning || product);
}

// A subscription that still runs can't be bought again.
void ShopItemView::HandleButton() {
    IAPManager& store = *GameManager::Instance()->IAPManager();
    const std::string& annuity = shopItem_->content.gemsAnnuityId;
    // Asks the save again and doesn't go by what the button shows, since the annuity may have
    // started after the tile was drawn.
    if (PlayerSave().GetAnnuitiesSaveData().HasGemsAnnuity(annuity)) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{shopItem_->titleKey}, {"SHOP_SUBSCRIPTION_RUNNING"}});
    } else {
        store.Purchase(shopItem_->productIdentifier);
    }
}

}  // namespace Qarn
