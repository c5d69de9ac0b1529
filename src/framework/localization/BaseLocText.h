#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/templates/TextKey.h"
#include "framework/localization/LocTextConfig.h"
#include "framework/localization/LocalizerDrivenText.h"

namespace Brimwick {

// Shows one of the game's own texts, by its key. Scenes may set the key.
class BaseLocText : public LocalizerDrivenText {
public:
    const std::string& TextKey() const { return textKey.name; }
    void SetTextKey(std::string key);
    // Arguments may hold markup. What a player has written goes through Engine::EscapeMarkup.
    void SetTextKeyWithFormat(std::string key, std::vector<Engine::FormatArgument> arguments);
    void SetTextKeyWithFormat(LocTextConfig config) {
        SetTextKeyWithFormat(std::move(config.textKey), std::move(config.textArgs));
    }
    // The same key with other arguments.
    void FormatText(std::vector<Engine::FormatArgument> arguments);
    void RedrawText();

    void Fields(Engine::FieldReader& f) override;

protected:
    void HandleLanguageChanged() override { RedrawText(); }

private:
    Engine::TextKey textKey;
    std::vector<Engine::FormatArgument> formatObjects_;
};

}  // namespace Brimwick
