/*
 * Keeps a text key and its format arguments, and looks up the localized text again whenever either
 * is set.
 */
#include "framework/localization/BaseLocText.h"

#include "engine/templates/FieldReader.h"

namespace Brimwick {

// The arguments of the last call stay in use for the new key.
void BaseLocText::SetTextKey(std::string key) {
    textKey.name = std::move(key);
    RedrawText();
}

void BaseLocText::SetTextKeyWithFormat(std::string key, std::vector<Engine::FormatArgument> arguments) {
    // Stores the key without a redraw, so that FormatText draws once, with the new key and
    // arguments together.
    textKey.name = std::move(key);
    FormatText(std::move(arguments));
}

void BaseLocText::FormatText(std::vector<Engine::FormatArgument> arguments) {
    formatObjects_ = std::move(arguments);
    RedrawText();
}

void BaseLocText::RedrawText() { TextComponent().SetMarkup(Localizer().GetLocalizedText(TextKey(), formatObjects_)); }

void BaseLocText::Fields(Engine::FieldReader& f) { f("textKey", textKey); }

}  // namespace Brimwick
