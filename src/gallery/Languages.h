#pragma once

#include "engine/templates/Template.h"
#include "localization/LocRichText.h"
#include "localization/RawRichText.h"
#include "screens/settings/LanguageButton.h"

namespace Gallery {

// Page with buttons for all languages, and texts that test them.
class Languages final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void DrawTexts();

    Engine::TemplateOf<Qarn::LanguageButton> button_;
    Engine::Ref<Engine::SceneObject> buttons_;
    Engine::Ref<Qarn::LocRichText> refills_, gift_;
    Engine::Ref<Qarn::RawRichText> time_;
};

}  // namespace Gallery
