/*
 * Keeps one shop offer and draws it in a box that appears and disappears through DashboardWidget.
 * Update is the way in: a current offer only gets its time redrawn, any other is dropped and the
 * box hidden before the next is chosen. The drawing methods and the tap handler read offer_, so it
 * is set before Draw and cleared when the box goes.
 */
#include "screens/dashboard/OfferBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>

#include "config/LibOffersData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardWidget.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(OfferBox);

DashboardWidget& OfferBox::Widget() const { return Object().Require<DashboardWidget>(); }

bool OfferBox::IsPresent() const { return Widget().IsPresent(); }

void OfferBox::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        if (!offer_) return;
        GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                 std::make_shared<NewShopGameStateData>(offer_->type));
    });
}

// The first source that has something wins: a special gift, then a timed offer, then a slot of the
// special offers in the player's save. The result is empty if none has.
std::optional<ShopOffer> OfferBox::Choose() {
    if (const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox()) return ShopOffer::Of(*gift);
    const auto [product, timed] = GameManager::Instance()->TimedOfferManager()->GetTimedOfferForDashboardBox();
    if (timed) return ShopOffer::Of(product, *timed);
    const auto slot = PlayerSave().GetSpecialOffersSaveData().GetSpecialOfferForDashboardBox();
    return slot ? ShopOffer::Of(*slot) : std::nullopt;
}

// A timed offer stays current while the manager still names the same product for the box. Offers
// of other types look themselves up through FindCurrent. Without an offer the answer is false.
bool OfferBox::IsCurrent() const {
    if (!offer_ || offer_->type != OfferType::TimedOffer) return offer_ && offer_->FindCurrent();
    return GameManager::Instance()->TimedOfferManager()->GetTimedOfferForDashboardBox().first == offer_->id;
}

void OfferBox::Update(bool animate) {
    if (IsPresent() && IsCurrent()) return DrawTimeLeft();
    if (IsPresent()) {
        offer_.reset();
        Widget().Hide(animate);
        // An animated Hide leaves the box present until its tween ends, so the choice waits for a
        // later Update. Without animation the box is already gone and the next offer follows in
        // this call.
        if (IsPresent()) return;
    }
    offer_ = Choose();
    if (!offer_) return;
    Draw();
    Widget().Show(animate);
}

void OfferBox::ForceUpdate(bool animate) {
    // With no offer IsCurrent is false, so Update replaces the content even if the reroll brings
    // the same product again.
    offer_.reset();
    GameManager::Instance()->TimedOfferManager()->RerollRandomTimedOffer();
    Update(animate);
}

// An offer without an end date never counts as over.
bool OfferBox::IsOver() const { return offer_ && offer_->endDate.IsSet() && offer_->TimeLeft() <= Engine::TimeSpan(); }

void OfferBox::Draw() {
    Part<Engine::Label>("Title").SetKey({offer_->titleKey});
    Part("Saving").SetActive(offer_->savingPercent > 0);
    Part<Engine::Label>("Saving/Text").SetText(fmt::format("-{}%", offer_->savingPercent));
    DrawPrice();
    DrawTimeLeft();
    DrawRewards();
}

void OfferBox::DrawPrice() {
    auto& text = Part<Engine::Label>("Price/Number");
    const bool isForGems = offer_->payment && offer_->payment->type == PaymentMethodType::Gems;
    Part("Price/Icon").SetActive(isForGems);
    if (!offer_->payment) {
        text.SetKey({"UI_DASHBOARD_FREE"});
    } else if (isForGems) {
        text.SetText(FormatUtils::FormatNumber(offer_->payment->gemsCost));
    } else if (const auto* product = GameManager::Instance()->IAPManager()->GetProduct(offer_->payment->iapId)) {
        text.SetText(product->priceText);
    }
}

// At a width of 600, four rewards all fit, as they need 4 * 130 + 3 * 12 = 556. Of five only three
// are shown: a fourth would need 556 + 12 + 70 = 638 with the sign.
std::size_t OfferBox::CountShown(std::size_t rewards, float width) {
    // Starts at one, so even a very narrow row shows a reward. It also returns one for no rewards,
    // which is why DrawRewards caps the result.
    std::size_t shown = 1;
    for (; shown < rewards; ++shown) {
        // Beyond six rewards the sign takes the sixth place: of seven, at most five are shown,
        // with "+2".
        if (rewards > MaxItems && shown == MaxItems - 1) break;
        const bool isLast = shown + 1 == rewards;
        const float needed = ItemSize + static_cast<float>(shown) * (ItemSize + Spacing);
        // The last reward needs no room for the sign, since nothing is hidden after it.
        if (needed + (isLast ? 0 : Spacing + MoreWidth) > width) break;
    }
    return shown;
}

void OfferBox::DrawRewards() {
    constexpr float Margin = 24, MinWidth = 380, DistanceFromBanners = 28;
    // The box stands at the right edge, and can be as wide as the banners in the middle allow.
    const Engine::SceneObject& edges = *Object().Parent()->Parent();
    const float banners = edges.Part("Features").GetRectTransform().Size().x;
    // Half of what the banners leave free, less the gap: with edges 1920 wide and banners 900,
    // (1920 - 900) / 2 - 28 = 482.
    const float width = (edges.GetRectTransform().Size().x - banners) / 2 - DistanceFromBanners;

    Engine::SceneObject& row = Part("Goods");
    Brimwick::Extensions::DestroyChildrenImmediate(row);
    const RewardItemList& rewards = offer_->rewards;
    const std::size_t shown = std::min(CountShown(rewards.size(), width - 2 * Margin), rewards.size());
    for (std::size_t i = 0; i < shown; ++i) {
        AddItem(row, rewards[i],
                {.targetSize = Engine::Vec2(ItemSize),
                 .isShowAmount = true,
                 .enableRedBadge = rewards[i].type == RewardItemType::MATERIAL});
    }
    const std::size_t hidden = rewards.size() - shown;
    Part("More").SetActive(hidden > 0);
    Part<Engine::Label>("More").SetText(fmt::format("+{}", hidden));
    // Each item is counted with the gap after it. The sign follows the last gap; without a sign
    // that gap is taken off again, so three items need 3 * 142 - 12 = 414.
    const float needed = static_cast<float>(shown) * (ItemSize + Spacing) + (hidden > 0 ? MoreWidth : -Spacing);
    auto& rect = Object().GetRectTransform();
    rect.SetSize({std::max(needed + 2 * Margin, MinWidth), rect.Size().y});
}

void OfferBox::DrawTimeLeft() const {
    if (!offer_) return;
    Part("TimeLeft").SetActive(offer_->endDate.IsSet());
    if (offer_->endDate.IsSet()) {
        Part<Engine::Label>("TimeLeft").SetMarkup(FormatUtils::FormatTimeSpan(offer_->TimeLeft()).text);
    }
}

}  // namespace Qarn
