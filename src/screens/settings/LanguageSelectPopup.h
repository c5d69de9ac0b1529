#pragma once

#include "engine/templates/Template.h"
#include "localization/GameLanguage.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class LanguageButton;

// Lets the player choose a language, for the game or for a clan. It stays open, so that they see what it looks like.
class LanguageSelectPopup final : public CustomClosablePopup {
public:
    Engine::Event<GameLanguage> LanguageSelected;

    void Init(GameLanguage chosen);

    void Fields(Engine::FieldReader& f) override;

private:
    void Mark(GameLanguage chosen);

    Engine::TemplateOf<LanguageButton> languageButtonPrefab_;
};

// Who opens it listens to LanguageSelected.
LanguageSelectPopup& OpenLanguageSelectPopup(GameLanguage chosen);

}  // namespace Qarn
