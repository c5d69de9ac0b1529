#include "battle/hud/bestiary/QuickBestiaryPopup.h"

#include <fmt/format.h>

#include "audio/AudioManager.h"
#include "combat/units/UnitType.h"
#include "engine/templates/FieldReader.h"
#include "localization/LocRichText.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(QuickBestiaryPopup);

void QuickBestiaryPopup::Init(const UnitType& type, std::int32_t powerLevel) {
    unitNameText_->SetTextKey(type.bestiaryTitleKey);
    unitDescriptionText_->SetTextKey(type.bestiaryInfoKey);
    healthText_->SetText(fmt::format("{:.0f}", type.health * UnitType::PowerOfLevel(powerLevel)));
    livesText_->SetText(fmt::to_string(type.wards));
    Instantiate(unitViewPrefab_, unitParent_.Get()).InitBestiary(type, true);
}

void QuickBestiaryPopup::Close() {
    CustomClosablePopup::Close();
    GameManager::Instance()->AudioManager()->PlaySfx(SFX::CLOSE_WINDOW);
}

void QuickBestiaryPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("unitNameText", unitNameText_)("unitDescriptionText", unitDescriptionText_);
    f("healthText", healthText_)("livesText", livesText_)("unitViewPrefab", unitViewPrefab_)("unitParent", unitParent_);
}

QuickBestiaryPopup& OpenQuickBestiaryPopUp(const UnitType& enemy, std::int32_t powerLevel) {
    using UI::PopupManager;
    auto& popup =
        PopupManager::Instance()->CreatePopup<QuickBestiaryPopup>(PopupManager::PopupType::QuickBestiaryPopup);
    popup.Init(enemy, powerLevel);
    popup.Open();
    return popup;
}

}  // namespace Qarn
