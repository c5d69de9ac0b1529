/*
 * Fills a popup with one button for each value of GameLanguage and marks the chosen one. A tap
 * moves the mark first and then passes the language on through LanguageSelected; what the choice
 * is used for is up to the listener.
 */
#include "screens/settings/LanguageSelectPopup.h"

#include <string>

#include "engine/templates/FieldReader.h"
#include "screens/settings/LanguageButton.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(LanguageSelectPopup);

void LanguageSelectPopup::Init(GameLanguage chosen) {
    for (const GameLanguage language : Engine::Enum::Values<GameLanguage>()) {
        LanguageButton& button = Instantiate(languageButtonPrefab_, &Part("Languages"));
        // Mark finds the button by this name, so both must use the enum's name.
        button.Object().SetName(std::string(Engine::Enum::Name(language)));
        button.SetLanguage(language);
        button.LanguageSelected.Add(this, [this](GameLanguage selected) {
            Mark(selected);
            LanguageSelected(selected);
        });
    }
    // Comes after the loop, as Mark expects a button for every language.
    Mark(chosen);
}

void LanguageSelectPopup::Mark(GameLanguage chosen) {
    for (const GameLanguage language : Engine::Enum::Values<GameLanguage>()) {
        Part("Languages").Part(Engine::Enum::Name(language)).Part("Chosen").SetActive(language == chosen);
    }
}

void LanguageSelectPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("languageButtonPrefab", languageButtonPrefab_);
}

LanguageSelectPopup& OpenLanguageSelectPopup(GameLanguage chosen) { return UI::OpenPopup<LanguageSelectPopup>(chosen); }

}  // namespace Qarn
