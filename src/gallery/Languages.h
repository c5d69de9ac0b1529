#pragma once

#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "localization/GameLanguage.h"
#include "localization/LocRichText.h"
#include "localization/RawRichText.h"

namespace Gallery {

// Button that changes the language of the game.
class LanguageButton final : public Engine::Component {
public:
    void SetLanguage(Qarn::GameLanguage language);
    void Choose();
    void Fields(Engine::FieldReader& f) override;

private:
    Qarn::GameLanguage language_ = Qarn::GameLanguage::English;
    Engine::Ref<Engine::Image> flag_;
    Engine::Ref<Engine::Label> name_;
};

// Page with buttons for all languages, and texts that test them.
class Languages final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void DrawTexts();

    Engine::TemplateOf<LanguageButton> button_;
    Engine::Ref<Engine::SceneObject> buttons_;
    Engine::Ref<Qarn::LocRichText> refills_, gift_;
    Engine::Ref<Qarn::RawRichText> time_;
};

}  // namespace Gallery
