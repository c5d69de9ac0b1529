#pragma once

#include <memory>
#include <string>

#include "engine/AppState.h"
#include "engine/text/Language.h"

namespace Engine {

// What Language keeps while an app runs.
struct Language::State : AppState<Language::State> {
    std::shared_ptr<const Font> font;  // loaded on first use
    float sizeFactor = 1;
    Translator translate = [](const std::string& key, auto&) { return key; };
    Event<> changed;
};

}  // namespace Engine
