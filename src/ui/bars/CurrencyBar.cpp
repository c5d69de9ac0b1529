/*
 * Feeds a bar with the player's amount of one currency. The event of that currency makes the bar
 * update, and OnUpdate keeps the timer text current. For a currency that regenerates, the amount
 * is set against a maximum that depends on the avatar's level, so the bar listens to more events.
 */
#include "ui/bars/CurrencyBar.h"

#include "cards/CurrencyUtils.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/ResourceEvents.h"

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
        // Gold, and any currency without a case of its own, follows the gold event.
        default:
            return GoldUpdatedEvent::Name;
    }
}

void CurrencyBar::OnCreate() {
    UpdateOn(UpdateEventOf(currency_));
    if (!Regenerates()) return;
    // The maximum is worked out from the avatar's level, so it can change while the amount stays
    // the same.
    UpdateOn(AvatarLevelUpEvent::Name);
    UpdateOn(VipUpdatedEvent::Name);
}

void CurrencyBar::Redraw(bool animate) {
    PlayerSaveData& save = PlayerSave();
    const std::int32_t amount = save.GetCurrency(currency_), level = save.GetAvatarSaveData().GetAvatarLevel();
    // A maximum of 0 makes the bar show the amount alone.
    const std::int32_t max = Regenerates() ? CurrencyUtils::GetMaxCurrencyForAvatarLevel(currency_, level) : 0;
    UpdateBar(amount, max, animate);
}

void CurrencyBar::OnUpdate(float) {
    if (!timerText_ || !GameManager::PlayerSave()) return;
    const auto* regenerator = GameManager::Instance()->CurrencyRegeneratorsManager()->GetCurrencyRegenerator(currency_);
    // Hidden while nothing regenerates. The text is then left as it was, since nobody sees it.
    timerText_->Object().SetActive(regenerator->IsRegenerating());
    if (regenerator->IsRegenerating())
        timerText_->SetMarkup(FormatUtils::FormatTimeSpan(regenerator->TimeUntilNextCurrency()).text);
}

void CurrencyBar::Fields(Engine::FieldReader& f) {
    PlayerBar::Fields(f);
    f("currency", currency_)("timerText", timerText_);
}

}  // namespace Qarn
