#pragma once

#include "framework/localization/LocalizerDrivenText.h"

namespace Qarn {

// For texts that the game puts together: names, times, prices. Their owner sets them anew when the language changes.
class RawRichText final : public Brimwick::LocalizerDrivenText {
public:
    Engine::Event<> OnRedrawText;

    void SetComponentText(const Engine::TextArgument& text) { TextComponent().SetMarkup(text.ToText()); }

    // The language may have changed before the text was first on screen.
    void OnCreate() override {
        LocalizerDrivenText::OnCreate();
        OnRedrawText();
    }

private:
    void HandleLanguageChanged() override { OnRedrawText(); }
};

}  // namespace Qarn
