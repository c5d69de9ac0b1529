/*
 * Shows one language by its flag and name, and raises LanguageSelected with that language when
 * tapped.
 */
#include "screens/settings/LanguageButton.h"

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationFlagSpriteProvider.h"
#include "localization/LocalizationUtils.h"

namespace Qarn {

ENGINE_COMPONENT(LanguageButton);

void LanguageButton::OnCreate() {
    // Reads language_ at the tap, so SetLanguage can be called after this or again.
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { LanguageSelected(language_); });
}

void LanguageButton::SetLanguage(GameLanguage language) {
    language_ = language;
    flag_->SetSprite(LocalizationFlagSpriteProvider().GetSprite(LocalizationManager::GetFlagSpriteName(language)));
    // The font follows the language on the button, not the one the game runs in.
    nameText_->SetFont(LocalizationManager::GetLanguageFontAsset(language));
    nameText_->SetText(LocalizationUtils::GetLanguageName(language));
}

void LanguageButton::Fields(Engine::FieldReader& f) { f("flag", flag_)("nameText", nameText_); }

}  // namespace Qarn
