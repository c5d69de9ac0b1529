#pragma once

#include <string>
#include <utility>

#include "framework/localization/LocTextConfig.h"
#include "framework/localization/LocalizerDrivenText.h"

namespace Brimwick {

// Shows one of the game's own texts, by its key. The first is that of the label, which the template gave it.
class BaseLocText : public LocalizerDrivenText {
public:
    const std::string& TextKey() const { return TextComponent().Key().name; }
    void SetTextKey(std::string key) { SetTextKeyWithFormat(std::move(key), TextComponent().Arguments()); }
    void SetTextKeyWithFormat(std::string key, Engine::TextArguments arguments) {
        TextComponent().SetKey({std::move(key)}, std::move(arguments));
    }
    void SetTextKeyWithFormat(LocTextConfig config) {
        SetTextKeyWithFormat(std::move(config.textKey), std::move(config.textArgs));
    }
    // The same key with other arguments.
    void FormatText(Engine::TextArguments arguments) { SetTextKeyWithFormat(TextKey(), std::move(arguments)); }
    // Shows the key again, if another text took its place.
    void RedrawText() { SetTextKey(TextKey()); }

protected:
    void HandleLanguageChanged() override {
        if (!TextKey().empty()) RedrawText();
    }
};

}  // namespace Brimwick
