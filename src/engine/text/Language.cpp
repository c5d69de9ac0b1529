#include "engine/text/Language.h"

#include <utility>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"

namespace Engine {

namespace {

struct State {
    std::shared_ptr<const Font> font = Font::Find("latin");
    float sizeFactor = 1;
    Language::TextOf textOf = [](const std::string& key, auto&) { return key; };
    Event<> changed;
};
std::unique_ptr<State> state;

State& Current() {
    if (!state) {
        state = std::make_unique<State>();
        App::AtEnd([] { state.reset(); });
    }
    return *state;
}

}  // namespace

void Language::Set(std::shared_ptr<const Font> font, float sizeFactor, TextOf textOf) {
    State& language = Current();
    language.font = std::move(font);
    language.sizeFactor = sizeFactor;
    language.textOf = std::move(textOf);
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) {
            for (Label* label : root->GetAllInChildren<Label>(Search::All)) label->Refresh();
        }
    }
}

Event<>& Language::Changed() { return Current().changed; }

const std::shared_ptr<const Font>& Language::GetFont() { return Current().font; }
float Language::SizeFactor() { return Current().sizeFactor; }
std::string Language::Translate(const std::string& key, const TextArguments& arguments) {
    return Current().textOf(key, arguments);
}

}  // namespace Engine
