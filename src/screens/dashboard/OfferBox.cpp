#include "screens/dashboard/OfferBox.h"

#include <fmt/format.h>

#include <memory>

#include "config/LibOffersData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardWidget.h"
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

std::optional<ShopOffer> OfferBox::Choose() {
    if (const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox()) return ShopOffer::Of(*gift);
    const auto [product, timed] = GameManager::Instance()->TimedOfferManager()->GetTimedOfferForDashboardBox();
    if (timed) return ShopOffer::Of(product, *timed);
    const auto slot = GameManager::PlayerSave()->GetSpecialOffersSaveData().GetSpecialOfferForDashboardBox();
    return slot ? ShopOffer::Of(*slot) : std::nullopt;
}

void OfferBox::Update(bool animate) {
    if (IsPresent() && offer_ && offer_->FindCurrent()) return DrawTimeLeft();
    if (IsPresent()) {
        offer_.reset();
        Widget().Hide(animate);
        if (IsPresent()) return;
    }
    offer_ = Choose();
    if (!offer_) return;
    Draw();
    Widget().Show(animate);
}

void OfferBox::ForceUpdate(bool animate) {
    offer_.reset();
    GameManager::Instance()->TimedOfferManager()->RerollRandomTimedOffer();
    Update(animate);
}

void OfferBox::Draw() {
    Part<Engine::Label>("Title").SetKey({offer_->titleKey});
    Part("Goods").SetActive(!offer_->rewards.empty());
    if (!offer_->rewards.empty()) {
        Part<ResourceItemView>("Goods").Init(offer_->rewards.front(), {.isShowAmount = true});
    }
    Part("More").SetActive(offer_->rewards.size() > 1);
    Part<Engine::Label>("More/Text").SetText(fmt::format("+{}", offer_->rewards.size() - 1));
    Part("Saving").SetActive(offer_->savingPercent > 0);
    Part<Engine::Label>("Saving/Text").SetText(fmt::format("-{}%", offer_->savingPercent));
    DrawTimeLeft();
}

void OfferBox::DrawTimeLeft() const {
    Part("TimeLeft").SetActive(offer_->endDate.IsSet());
    if (offer_->endDate.IsSet()) {
        Part<Engine::Label>("TimeLeft").SetMarkup(FormatUtils::FormatTimeSpan(offer_->TimeLeft()).text);
    }
}

}  // namespace Qarn
