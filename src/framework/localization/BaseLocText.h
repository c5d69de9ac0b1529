#pragma once

#include <string>
#include <utility>

#include "framework/localization/LocTextConfig.h"
#include "framework/localization/LocalizerDrivenText.h"

namespace Brimwick {

// Component that shows a translated text, given by its key, in the label of its object. The label's own key is the
// first.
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
    // Changes the arguments and keeps the key.
    void FormatText(Engine::TextArguments arguments) { SetTextKeyWithFormat(TextKey(), std::move(arguments)); }
    // Shows the text of the key again, if the label's text was changed directly.
    void RedrawText() { SetTextKey(TextKey()); }

protected:
    void HandleLanguageChanged() override { RedrawText(); }
};

}  // namespace Brimwick
