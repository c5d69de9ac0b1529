#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/text/Language.h"

namespace Brimwick {

// Base class of components that update the label of their object when the player changes the language. Labels whose key
// never changes don't need one.
class LocalizerDrivenText : public Engine::Component {
public:
    Engine::Label& TextComponent() const { return Object().Require<Engine::Label>(); }

    // Keeps the label's text when the language changes.
    void UnsubscribeLocalizer() {
        Engine::Language::Changed().Remove(this, &LocalizerDrivenText::HandleLanguageChanged);
    }

    void OnCreate() override { Engine::Language::Changed().Add(this, &LocalizerDrivenText::HandleLanguageChanged); }

protected:
    virtual void HandleLanguageChanged() = 0;
};

}  // namespace Brimwick
