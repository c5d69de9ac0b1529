#pragma once

#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"
#include "framework/localization/ILocalizer.h"

namespace Brimwick {

// Keeps the text that another component of its object shows in the player's language.
template <class ComponentType>
class LocalizerDrivenText : public Engine::Component {
public:
    ComponentType& TextComponent() {
        if (!textComponent_) textComponent_ = &Object().template Require<ComponentType>();
        return *textComponent_;
    }
    ILocalizer& Localizer() {
        if (!localizer_) localizer_ = CreateLocalizer();
        return *localizer_;
    }

    void SubscribeLocalizer() { Localizer().OnLanguageChanged.Add(this, &LocalizerDrivenText::HandleLanguageChanged); }
    // Then it keeps whatever its component shows.
    void UnsubscribeLocalizer() {
        Localizer().OnLanguageChanged.Remove(this, &LocalizerDrivenText::HandleLanguageChanged);
    }

    void OnCreate() override {
        SubscribeLocalizer();
        HandleLanguageChanged();
    }
    void OnDestroy() override { localizer_.reset(); }

protected:
    virtual void SetComponentText(std::string text) = 0;
    virtual std::unique_ptr<ILocalizer> CreateLocalizer() = 0;
    virtual void HandleLanguageChanged() = 0;

private:
    Engine::Ref<ComponentType> textComponent_;
    std::unique_ptr<ILocalizer> localizer_;
};

}  // namespace Brimwick
