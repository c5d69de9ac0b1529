#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/templates/FieldReader.h"
#include "framework/localization/LocTextConfig.h"
#include "framework/localization/LocalizerDrivenText.h"

namespace Brimwick {

// Shows the text of a key. Scenes may set the key.
template <class ComponentType>
class BaseLocText : public LocalizerDrivenText<ComponentType> {
public:
    const std::string& TextKey() const { return textKey.name; }
    void SetTextKey(std::string key) {
        textKey.name = std::move(key);
        RedrawText();
    }
    void SetTextKeyWithFormat(std::string key, std::vector<Engine::FormatArgument> arguments) {
        textKey.name = std::move(key);
        FormatText(std::move(arguments));
    }
    void SetTextKeyWithFormat(LocTextConfig config) {
        SetTextKeyWithFormat(std::move(config.textKey), std::move(config.textArgs));
    }
    void FormatText(std::vector<Engine::FormatArgument> arguments) {
        formatObjects_ = std::move(arguments);
        RedrawText();
    }
    void RedrawText() { this->SetComponentText(this->Localizer().GetLocalizedText(TextKey(), formatObjects_)); }

    void Fields(Engine::FieldReader& f) override { f("textKey", textKey); }

protected:
    void HandleLanguageChanged() override { RedrawText(); }

private:
    Engine::TextKey textKey;
    std::vector<Engine::FormatArgument> formatObjects_;
};

}  // namespace Brimwick
