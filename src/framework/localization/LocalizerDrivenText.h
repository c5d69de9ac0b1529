#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/text/Language.h"

namespace Brimwick {

// Keeps what the game's code puts into the label of its object in the player's language. A label with nothing but a key
// needs no help.
class LocalizerDrivenText : public Engine::Component {
public:
    Engine::Label& TextComponent() const { return Object().Require<Engine::Label>(); }

    // Then a text without a key stays when the language changes.
    void UnsubscribeLocalizer() {
        Engine::Language::Changed().Remove(this, &LocalizerDrivenText::HandleLanguageChanged);
    }

    void OnCreate() override { Engine::Language::Changed().Add(this, &LocalizerDrivenText::HandleLanguageChanged); }

protected:
    virtual void HandleLanguageChanged() = 0;
};

}  // namespace Brimwick
