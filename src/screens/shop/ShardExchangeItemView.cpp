/*
 * Fills one shard pack tile of the shop and sends its purchase to the store. Init ties the tile to
 * a shop item and draws it. Draw can run again at any time after that, since it reads the stock
 * and the store's product afresh. Buy checks the stock itself, so a tap on a sold-out tile ends in
 * a message.
 */
#include "screens/shop/ShardExchangeItemView.h"

#include "cards/ShardUtils.h"
#include "config/LibShopItemsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/FormatUtils.h"
#include "shell/GameManager.h"
#include "shop/ShardShop.h"
#include "shop/VipManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ShardExchangeItemView);

void ShardExchangeItemView::Init(const GameConfigs::LibShopItem& item) {
    // Keeps the address and no copy, so the item must outlive this view.
    item_ = &item;
    Object().SetName(item.productIdentifier);
    Part<ResourceItemView>("Item").Init(
        {RewardItemType::MATERIAL, item.content.baseQuantity, ShardUtils::GetShardMaterialId(item.content.rarity)},
        {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    Part<Label>("VipPoints/Number").SetText(VipManager::GetVipPointsFormat(item.vipPoints));
    Part<Button>("Buy").Clicked.Add(this, &ShardExchangeItemView::Buy);
    Draw();
}

void ShardExchangeItemView::Draw() {
    const std::int32_t left = ShardShop::GetPacksLeft(*item_);
    const auto* product = GameManager::Instance()->IAPManager()->GetProduct(item_->productIdentifier);
    Part<Label>("Left").SetText(Brimwick::FormatUtils::SlashFormat(left, item_->content.stock, true));
    Part<Button>("Buy").SetGrey(left == 0);  // a tap says that there are no more
    // With none left the button stays tappable even without a product, because Buy then only opens
    // the message. With 3 left and no product it is disabled, as there is nothing to purchase.
    Part<Button>("Buy").SetInteractable(left == 0 || product);
    auto& price = Part<Label>("Buy/Content/Text");
    // Sold out comes before the price, whatever the store has answered.
    if (left == 0) {
        price.SetKey({"UI_MERCHANTLAYER_SOLD_OUT"});
    } else {
        product ? price.SetText(product->priceText) : price.SetKey({"SHOP_ITEM_UNAVAILABLE"});
    }
}

// What is bought is counted when it arrives. Until then, the store doesn't sell the same again.
void ShardExchangeItemView::Buy() const {
    if (ShardShop::GetPacksLeft(*item_) > 0) {
        GameManager::Instance()->IAPManager()->Purchase(item_->productIdentifier);
    } else {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_SHOPLAYER_SHARDS"}, {"UI_SHARDS_NO_PACKS_LEFT"}});
    }
}

}  // namespace Qarn
