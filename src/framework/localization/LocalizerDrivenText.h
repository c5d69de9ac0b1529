#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "framework/localization/ILocalizer.h"

namespace Brimwick {

// Keeps the label of its object in the player's language.
class LocalizerDrivenText : public Engine::Component {
public:
    Engine::Label& TextComponent() const { return Object().Require<Engine::Label>(); }
    ILocalizer& Localizer() {
        if (!localizer_) localizer_ = CreateLocalizer();
        return *localizer_;
    }

    void SubscribeLocalizer() { Localizer().OnLanguageChanged.Add(this, &LocalizerDrivenText::HandleLanguageChanged); }
    // Then the label keeps what it shows.
    void UnsubscribeLocalizer() {
        Localizer().OnLanguageChanged.Remove(this, &LocalizerDrivenText::HandleLanguageChanged);
    }

    void OnCreate() override {
        SubscribeLocalizer();
        HandleLanguageChanged();
    }
    void OnDestroy() override { localizer_.reset(); }

protected:
    virtual std::unique_ptr<ILocalizer> CreateLocalizer() = 0;
    virtual void HandleLanguageChanged() = 0;

private:
    std::unique_ptr<ILocalizer> localizer_;
};

}  // namespace Brimwick
