/*
 * Shows one tile of the clan shop: goods for clan credits, or a pack of credits sold through the
 * store. Init or InitAsIap fills the tile and should run once, as both add to the list of goods
 * without emptying it. Whether pack_ is set decides how later redraws work. For goods, price and
 * stock are worked out anew at each redraw and each tap, so a tap doesn't rely on what is drawn.
 */
#include "screens/clanquests/shop/ClanQuestsExchangeItemView.h"

#include <fmt/format.h>

#include <utility>

#include "config/LibShopItemsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/ClanShop.h"
#include "shop/VipManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label;

ENGINE_COMPONENT(ClanQuestsExchangeItemView);

// A single reward has more space than several.
static constexpr float SingleSize = 250, SmallSize = 160;

static void ShowGoods(Engine::SceneObject& list, const RewardItemList& rewards) {
    // One reward is drawn at 250, two or more at 160 each.
    const float size = rewards.size() > 1 ? SmallSize : SingleSize;
    for (const RewardItem& reward : rewards) {
        AddItem(list, reward,
                {.targetSize = Engine::Vec2(size),
                 .isShowAmount = true,
                 .interactionType = ResourceItemInteractionType::CARD_NEEDS_POPUP});
    }
}

// Returns what a tap on the item's button buys now.
static std::optional<Purchase> OfferOf(const ClanQuestsSetupSeasonExchangeItem& item,
                                       const std::function<bool()>& isThere) {
    // Checked before the stock, so an item that has left the shop gives no offer and no message.
    if (!isThere()) return {};
    const ClanShopOffer offer = ClanShopOffer::Of(item);
    if (!offer.IsForSale()) {
        ClanShop::LogIfRefused(item);
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_CLANLAYER_QUESTS_OUT_OF_STOCK_TITLE"},
                                                       {"UI_CLANLAYER_QUESTS_OUT_OF_STOCK_TEXT"}});
        return {};
    }
    // The callbacks hold their own copy of the item, so they don't need the view to outlive the
    // purchase.
    return Purchase{
        .price = {RewardItemType::CLAN_QUESTS_CREDITS, offer.cost, {}},
        .logContext = "PurchaseClanShopItem",
        .onSucceeded =
            [item] { ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(ClanShop::Give(item)); },
        .onRefused = [item] { ClanShop::LogIfRefused(item); }};
}

void ClanQuestsExchangeItemView::Init(const ClanQuestsSetupSeasonExchangeItem& item, std::function<bool()> isThere) {
    item_ = item;
    ShowGoods(Part("Goods"), item.rewards);
    // Several rewards share the name of the first. The check is needed because front() on an empty
    // list is undefined.
    Part<Label>("Title").SetKey({item.rewards.empty() ? "" : item.rewards.front().NameKey()});
    const auto offer = [item, isThere = std::move(isThere)] { return OfferOf(item, isThere); };
    PayOnSecondTap(Part<Button>("Buy"), offer);
    // The offer is dropped on purpose: this button only explains that the item is sold out. Even
    // if the item is for sale again by then, a tap here buys nothing.
    Part<Button>("SoldOut").Clicked.Add(this, [offer] { offer(); });
    Redraw();
}

void ClanQuestsExchangeItemView::Redraw() const {
    // Must come first, because item_ is never filled for a pack.
    if (pack_) return RedrawIap();
    const ClanShopOffer offer = ClanShopOffer::Of(item_);
    Part("Buy").SetActive(offer.IsForSale());
    Part("SoldOut").SetActive(!offer.IsForSale());
    Part<Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(offer.cost));
    // At a cost of 300 the button is grey with 299 credits and normal with 300.
    Part<Button>("Buy").SetGrey(PlayerSave().GetCurrency(CurrencyType::ClanQuestsCredits) < offer.cost);
    // Goods without a stock limit have no value in left, so the 0 below only reaches a hidden
    // label. With 2 left of 5 it reads "2 / 5".
    Part("Stock").SetActive(offer.left.has_value());
    Part<Label>("Stock/Number").SetText(fmt::format("{} / {}", offer.left.value_or(0), item_.stockCount));
}

void ClanQuestsExchangeItemView::InitAsIap(const GameConfigs::LibShopItem& pack) {
    // Only the address is kept and later redraws and taps read through it, so the pack must
    // outlive this view.
    pack_ = &pack;
    Part<Label>("Title").SetKey({pack.titleKey});
    const RewardItem credits{RewardItemType::CLAN_QUESTS_CREDITS, pack.content.baseQuantity, {}};
    RewardLook look = LookOf(credits);
    look.picture = "ui/" + pack.spriteName;
    AddItem(Part("Goods"), credits)
        .Init(look, credits.count,
              {.targetSize = Engine::Vec2(SingleSize),
               .isShowAmount = true,
               .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    // Redraw never reaches these parts for a pack, so hiding them once is enough.
    for (const char* part : {"SoldOut", "Stock", "Buy/Content/Icon"}) Part(part).SetActive(false);
    Part("VipPoints").SetActive(pack.vipPoints > 0);
    Part<Label>("VipPoints/Number").SetText(VipManager::GetVipPointsFormat(pack.vipPoints));
    Part<Button>("Buy").Clicked.Add(
        this, [this] { GameManager::Instance()->IAPManager()->Purchase(pack_->productIdentifier); });
    RedrawIap();
}

void ClanQuestsExchangeItemView::RedrawIap() const {
    // The store may not have the product, or not yet. The button then says so and can't be pressed
    // until a later redraw finds it.
    const auto* product = GameManager::Instance()->IAPManager()->GetProduct(pack_->productIdentifier);
    auto& text = Part<Label>("Buy/Content/Text");
    product ? text.SetText(product->priceText) : text.SetKey({"SHOP_ITEM_UNAVAILABLE"});
    Part<Button>("Buy").SetInteractable(product);
}

}  // namespace Qarn
