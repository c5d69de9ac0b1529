#pragma once

#include "framework/localization/LocalizerDrivenText.h"

namespace Qarn {

// Component for labels whose text isn't a translated key, such as names, times and prices. OnRedrawText is raised when
// the text must be set again because the language has changed.
class RawRichText final : public Brimwick::LocalizerDrivenText {
public:
    Engine::Event<> OnRedrawText;

    void SetComponentText(const Engine::TextArgument& text) { TextComponent().SetMarkup(text.ToText()); }

    // Raises the event, because the language may have changed while the label was inactive.
    void OnCreate() override {
        LocalizerDrivenText::OnCreate();
        OnRedrawText();
    }

private:
    void HandleLanguageChanged() override { OnRedrawText(); }
};

}  // namespace Qarn
