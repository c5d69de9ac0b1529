/*
 * Draws an offer as a tile and keeps it current. Init stores a copy of the offer, and all later
 * drawing and the purchase itself read that copy. A timer redraws the countdown and, for offers
 * with a price, the button, so a late answer of the store still appears. Rewards fill up to six
 * cells in two rows; if there are more, the last cell becomes a button that opens the whole list.
 */
#include "ui/purchases/ShopOfferItemView.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/LootListPopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Image, Engine::Label, Engine::Sprite;

ENGINE_COMPONENT(ShopOfferItemView);
ENGINE_COMPONENT(SeeAllRewardsItem);

// Players should know before they pay that they have this card already.
static bool IsDuplicate(const RewardItem& reward) {
    // Rewards that aren't cards hold another type in their id. get_if then gives null, and they
    // are never tagged.
    const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
    return card && SavedCards().GetLumpByCardId(*card);
}

void ShopOfferItemView::OnCreate() {
    // Reads `offer_` at the time of the tap, so it sells what Init stored last. Connecting here
    // and not in Init keeps a second Init from adding a second handler.
    Part<Engine::Button>("Buy").Clicked.Add(this, [this] { BuyOffer(offer_); });
    UI::EachSecond(*this, [this] {
        if (offer_.payment) DrawButton();  // the store can answer late
        DrawTimeLeft();
    });
}

Sprite ShopOfferItemView::BoxOf(std::string_view theme) {
    const Sprite box = Sprite::Find(fmt::format("ui/menu_box_{}", theme));
    return box ? box : Sprite::Find("ui/menu_box_blue");
}

void ShopOfferItemView::Init(const ShopOffer& offer) {
    // Must come first: the Draw methods take no argument and read the stored copy.
    offer_ = offer;
    Object().Require<Image>().SetSprite(BoxOf(offer.theme));
    Part<Label>("Title").SetKey({offer.titleKey});
    Part<Label>("Text").SetKey({offer.textKey});
    // The labels are filled even when their part is hidden, so a text such as "-0%" exists but
    // isn't seen.
    Part("Saving").SetActive(offer.savingPercent > 0);
    Part<Label>("Saving/Text").SetText(fmt::format("-{}%", offer.savingPercent));
    Part("Stock").SetActive(offer.stock > 0);
    Part<Label>("Stock").SetKey({"SHOP_OFFER_STOCK"}, {offer.stock});
    Part("VipPoints").SetActive(offer.vipPoints > 0);
    Part<Label>("VipPoints/Number").SetText(VipManager::GetVipPointsFormat(offer.vipPoints));
    DrawRewards();
    DrawButton();
    DrawTimeLeft();
}

// In two rows, as large as the space allows.
void ShopOfferItemView::DrawRewards() {
    constexpr float Sizes[] = {300, 196, 150, 150, 132, 132};
    const std::size_t count = offer_.rewards.size(), cells = std::min(count, MAX_REWARD_ITEMS);
    // One or two rewards stay in the upper row. From three on, the upper row gets the larger half:
    // 3 cells split into 2 and 1, 5 into 3 and 2.
    const std::size_t inUpperRow = cells < 3 ? cells : (cells + 1) / 2;
    // The table is indexed by the number of cells less one, so 4 cells get 150. The max keeps an
    // empty offer at index 0, where the unsigned subtraction would otherwise wrap around. Raising
    // MAX_REWARD_ITEMS needs more entries in the table.
    const Engine::Vec2 size(Sizes[std::max<std::size_t>(cells, 1) - 1]);
    for (const char* row : {"Upper", "Lower"}) Brimwick::Extensions::DestroyChildrenImmediate(Part(row));
    Part("Lower").SetActive(cells > inUpperRow);
    for (std::size_t i = 0; i < cells; ++i) {
        Engine::SceneObject& row = Part(i < inUpperRow ? "Upper" : "Lower");
        // Both conditions matter: exactly 6 rewards show all six, while 8 show five and a "+3" in
        // the sixth cell.
        if (i + 1 == MAX_REWARD_ITEMS && count > MAX_REWARD_ITEMS) {
            auto& more = Instantiate(Engine::Template::Require("ui/MoreRewards"), &row).Require<SeeAllRewardsItem>();
            more.Init(offer_.rewards);
        } else {
            const ResourceItemView& item = AddItem(row, offer_.rewards[i],
                                                   {.targetSize = size,
                                                    .isShowAmount = true,
                                                    .interactionType = ResourceItemInteractionType::CARD_NEEDS_POPUP});
            if (IsDuplicate(offer_.rewards[i])) {
                Instantiate(Engine::Template::Require("ui/DuplicateTag"), &item.Object());
            }
        }
    }
}

void ShopOfferItemView::DrawButton() {
    auto& text = Part<Label>("Buy/Content/Text");
    const char* icon = nullptr;
    bool isLocked = false, isSold = true;
    // Gifts come first, because the other branches dereference `payment`.
    if (!offer_.payment) {
        isLocked = VipManager::VipLevel() < offer_.requiredVipLevel;
        text.SetKey({isLocked ? "UI_MENUTOPBAR_VIP_LEVEL" : "UI_CLAIM"}, {offer_.requiredVipLevel});
        if (isLocked) icon = "ui/lock";
    } else if (offer_.payment->type == PaymentMethodType::Gems) {
        text.SetText(FormatUtils::FormatNumber(offer_.payment->gemsCost));
        icon = "ui/resource_ingame_crystals";
    } else if (IAPManager::IsSold(offer_.payment->iapId)) {
        text.SetText(GameManager::Instance()->IAPManager()->GetProduct(offer_.payment->iapId)->priceText);
    } else {
        // Also the state before the store has answered. The timer calls this method again, and the
        // price replaces the text once the product is sold.
        text.SetKey({"SHOP_ITEM_UNAVAILABLE"});
        isSold = false;
    }
    // Grey and interactable are separate: a locked gift looks grey but still takes taps, while a
    // product that isn't sold takes none.
    Part<Engine::Button>("Buy").SetGrey(isLocked);
    Part<Engine::Button>("Buy").SetInteractable(isSold);
    Part("Buy/Content/Icon").SetActive(icon != nullptr);
    if (icon) Part<Image>("Buy/Content/Icon").SetSprite(Sprite::Find(icon));
}

void ShopOfferItemView::DrawTimeLeft() {
    const bool ends = offer_.endDate.IsSet();
    for (const char* part : {"Clock", "TimeLeft"}) Part(part).SetActive(ends);
    if (ends) Part<Label>("TimeLeft").SetMarkup(FormatUtils::FormatTimeSpan(offer_.TimeLeft()).text);
}

void SeeAllRewardsItem::Init(const RewardItemList& rewards) {
    // The button takes up one cell, so five rewards are visible; 9 rewards give "+4". The list
    // must hold at least five, or the unsigned difference wraps around. DrawRewards creates this
    // item only for more than six.
    const std::size_t shown = ShopOfferItemView::MAX_REWARD_ITEMS - 1;
    Part<Label>("Count").SetText(fmt::format("+{}", rewards.size() - shown));
    // Copies the list into the handler, which outlives the argument. The popup shows all rewards,
    // including those already on the tile.
    Object().Require<Engine::Button>().Clicked.Add(this, [rewards] {
        OpenLootListPopup({.titleKey = "SHOP_ALL_ITEMS",
                           .rewards = rewards,
                           .showsAmounts = true,
                           .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    });
}

}  // namespace Qarn
