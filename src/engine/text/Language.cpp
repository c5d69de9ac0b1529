/*
 * Keeps the font, size factor and translator in one shared state, from which the other functions
 * read. Set replaces all three before it refreshes the labels of the scenes, so that these already
 * see the new values.
 */
#include "engine/text/Language.h"

#include <utility>

#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/text/LanguageState.h"

namespace Engine {

void Language::Set(std::shared_ptr<const Font> font, float sizeFactor, Translator translate) {
    State& language = State::Instance();
    language.font = std::move(font);
    language.sizeFactor = sizeFactor;
    language.translate = std::move(translate);
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) {
            for (Label* label : root->GetAllInChildren<Label>(Search::All)) label->Refresh();
        }
    }
}

Event<>& Language::Changed() { return State::Instance().changed; }

const std::shared_ptr<const Font>& Language::GetFont() {
    auto& font = State::Instance().font;
    // A null font, at the start or after Set, becomes the default here, which then stays in the
    // state.
    if (!font) font = Assets::Require<Font>("latin");
    return font;
}

float Language::SizeFactor() { return State::Instance().sizeFactor; }
std::string Language::Translate(const std::string& key, const TextArguments& arguments) {
    return State::Instance().translate(key, arguments);
}

}  // namespace Engine
