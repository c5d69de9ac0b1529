#include "ui/bars/CurrencyBar.h"

#include <algorithm>
#include <memory>

#include "cards/CurrencyUtils.h"
#include "cards/chests/ChestsUtils.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibShopItemsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/ResourceEvents.h"
#include "shop/ClanShop.h"
#include "shop/NewShopGameStateData.h"
#include "shop/purchases/GemPacks.h"
#include "shop/purchases/IAPManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {

ENGINE_COMPONENT(CurrencyBar);

static std::string_view UpdateEventOf(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Gems:
            return GemsUpdatedEvent::Name;
        case CurrencyType::Energy:
            return EnergyUpdatedEvent::Name;
        case CurrencyType::BattleTicket:
            return BattleTicketUpdatedEvent::Name;
        case CurrencyType::ClanQuestsCredits:
            return ClanQuestsCreditsUpdatedEvent::Name;
        default:
            return GoldUpdatedEvent::Name;
    }
}

void CurrencyBar::OnCreate() {
    UpdateOn(UpdateEventOf(currency_));
    if (currency_ == CurrencyType::Gems) UI::EachSecond(*this, [this] { DrawPlus(); });  // the store can answer late
    if (!Regenerates()) return;
    UpdateOn(AvatarLevelUpEvent::Name);
    UpdateOn(VipUpdatedEvent::Name);
}

void CurrencyBar::Redraw(bool animate) {
    PlayerSaveData& save = PlayerSave();
    const std::int32_t amount = save.GetCurrency(currency_), level = save.GetAvatarSaveData().GetAvatarLevel();
    const std::int32_t max = Regenerates() ? CurrencyUtils::GetMaxCurrencyForAvatarLevel(currency_, level) : 0;
    UpdateBar(amount, max, animate);
    DrawPlus();
}

bool CurrencyBar::CanGetMore() const {
    if (currency_ == CurrencyType::Energy) return PlayerSave().GetCurrency(currency_) < MaxValue();
    if (currency_ == CurrencyType::BattleTicket) return false;  // they only come by themselves
    if (currency_ == CurrencyType::ClanQuestsCredits) {
        return std::ranges::any_of(ClanShop::GetCreditPacks(),
                                   [](const auto* pack) { return IAPManager::IsSold(pack->productIdentifier); });
    }
    if (currency_ == CurrencyType::Gems && !CanGetGemsInShop()) return false;
    if (currency_ == CurrencyType::Gold && !ChestsUtils::IsAvailable(ChestAvailabilityType::GOLD)) return false;
    return GameManager::Instance()->CanEnterState(GameStateId::Shop);
}

void CurrencyBar::DrawPlus() {
    if (plus_ && GameManager::PlayerSave()) plus_->SetActive(CanGetMore());
}

void CurrencyBar::HandleTap() {
    if (!plus_ || !plus_->IsActive()) return PlayerBar::HandleTap();
    if (currency_ == CurrencyType::Energy) return void(OpenNotEnoughEnergyPopup());
    NewShopGameStateData page(ShopCategory::Gems);
    if (currency_ == CurrencyType::Gold) page = NewShopGameStateData(ChestId::GOLD);
    if (currency_ == CurrencyType::ClanQuestsCredits) page = NewShopGameStateData(ShopCategory::ClanShop);
    GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(page));
}

void CurrencyBar::OnUpdate(float) {
    if (!timerText_ || !GameManager::PlayerSave()) return;
    const auto* regenerator = GameManager::Instance()->CurrencyRegeneratorsManager()->GetCurrencyRegenerator(currency_);
    timerText_->Object().SetActive(regenerator->IsRegenerating());
    if (regenerator->IsRegenerating())
        timerText_->SetMarkup(FormatUtils::FormatTimeSpan(regenerator->TimeUntilNextCurrency()).text);
}

void CurrencyBar::Fields(Engine::FieldReader& f) {
    PlayerBar::Fields(f);
    f("currency", currency_)("timerText", timerText_)("plus", plus_);
}

}  // namespace Qarn
