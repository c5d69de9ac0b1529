#include "engine/text/Language.h"

#include <utility>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"

namespace Engine {

namespace {

struct State {
    std::shared_ptr<const Font> font;
    float sizeFactor = 1;
    Language::TextOf textOf = [](const std::string& key) { return key; };
};
State state;

}  // namespace

void Language::Set(std::shared_ptr<const Font> font, float sizeFactor, TextOf textOf) {
    state = {std::move(font), sizeFactor, std::move(textOf)};
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) {
            for (Label* label : root->GetAllInChildren<Label>(Search::All)) label->Refresh();
        }
    }
}

const std::shared_ptr<const Font>& Language::GetFont() {
    if (!state.font) {
        state.font = Font::Find("latin");
        App::AtEnd([] { state = {}; });
    }
    return state.font;
}

float Language::SizeFactor() { return state.sizeFactor; }
std::string Language::Translate(const std::string& key) { return state.textOf(key); }

}  // namespace Engine
