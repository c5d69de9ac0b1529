#pragma once

#include <memory>
#include <string>

#include "engine/AppState.h"
#include "engine/text/Language.h"

namespace Engine {

struct Language::State : AppState<Language::State> {
    std::shared_ptr<const Font> font;  // none before it is first needed
    float sizeFactor = 1;
    TextOf textOf = [](const std::string& key, auto&) { return key; };
    Event<> changed;
};

}  // namespace Engine
