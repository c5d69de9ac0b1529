/*
 * Draws one of the merchant's goods and animates its purchase. Init remembers the item and its
 * slot and draws what stays the same, then UpdateCountForSlot draws what depends on the player's
 * save and can be called again after a purchase. Purchase animations run on separate copies of the
 * item, and purchaseAnimations_ keeps their tweens so that they can be ended early.
 */
#include "screens/merchant/MerchantItemView.h"

#include <fmt/format.h>

#include <utility>

#include "config/LibShopItemsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "shell/utils/TweenHelper.h"
#include "shop/MerchantUtils.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Label, Engine::RectTransform;

ENGINE_COMPONENT(MerchantItemView);

// Keeps a pointer to the item, which must outlive its use here. It has to run before the other
// methods, since they dereference item_.
void MerchantItemView::Init(const GameConfigs::LibMerchantItem& item, std::int32_t slotIndex, std::int32_t discount) {
    item_ = &item;
    slotIndex_ = slotIndex;
    Part("Vip").SetActive(item.vipSlots > 0);
    Part("Discount").SetActive(discount > 0);
    Part<Label>("Discount/Text").SetText(fmt::format("-{}%", discount));
    const bool isGems = item.currencyType == CurrencyType::Gems;
    Part<Engine::Image>("Buy/Content/Icon")
        .SetSprite(Engine::Sprite::Find(isGems ? "ui/resource_ingame_crystals" : "ui/resource_gold"));
    UpdateCountForSlot();
}

void MerchantItemView::UpdateCountForSlot() {
    // This marks materials that a card lacks, which a purchase can change.
    Part<ResourceItemView>("Item").Init(
        item_->reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::CARD_NEEDS_POPUP});
    const MerchantSlot slot = MerchantSlot::Of(*item_, slotIndex_);
    Part("Buy").SetActive(slot.IsForSale());
    Part("Locked").SetActive(slot.missingVipLevel.has_value());
    // Sold out means neither for sale nor locked by VIP level. The same condition dims the item to
    // 0.45 in the next line.
    Part("SoldOut").SetActive(!slot.IsForSale() && !slot.missingVipLevel);
    Part<Engine::CanvasGroup>("Item").SetAlpha(slot.IsForSale() || slot.missingVipLevel ? 1 : 0.45f);
    Part<Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(slot.cost));
    // The text is set even while the part is hidden, hence the 0 when no level is missing.
    Part<Label>("Locked/Content/Text").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {slot.missingVipLevel.value_or(0)});
    // With 2 left of a quota of 5, this reads "2 / 5".
    Part<Label>("Left").SetText(fmt::format("{} / {}", slot.left, item_->purchaseQuota));
}

void MerchantItemView::PlayPurchaseAnimation() {
    constexpr float PURCHASE_ANIM_DURATION = 0.333f, PURCHASE_ANIM_MOVE_DELTA_Y = 64, PURCHASE_ANIM_SCALE = 1.5f;
    // A copy flies, so the item itself stays in place and can be bought again while earlier copies
    // are still fading.
    Engine::SceneObject& copy = AddItem(Part("Bought"), item_->reward, {.isShowAmount = true}).Object();
    Engine::Sequence flight =
        TweenHelper::ScaleFadeOut(copy.Add<Engine::CanvasGroup>(), 0, PURCHASE_ANIM_DURATION, PURCHASE_ANIM_SCALE);
    flight.Join(Engine::Tween::AxisTo<1>(copy.GetRectTransform(), &RectTransform::AnchoredPosition,
                                         &RectTransform::SetAnchoredPosition, PURCHASE_ANIM_MOVE_DELTA_Y,
                                         PURCHASE_ANIM_DURATION));
    flight.OnComplete(TweenHelper::DestroyCallback(copy));
    // Drops the tweens that have ended, or the list would grow with every purchase until the menu
    // is hidden.
    std::erase_if(purchaseAnimations_, [](const Engine::Tween& tween) { return !tween.IsAlive(); });
    purchaseAnimations_.push_back(flight);
}

void MerchantItemView::StopPurchaseAnimations() {
    // The list is emptied before the tweens complete, and completing them destroys their copies.
    for (const Engine::Tween& animation : std::exchange(purchaseAnimations_, {})) animation.Complete();
}

}  // namespace Qarn
