#pragma once

#include <string>

#include "engine/base/OrderedMap.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// A text that comes in several languages, such as news that the game's own texts don't have.
using LanguageTexts = Engine::OrderedMap<GameLanguage, std::string>;

// Returns the English text if there is none in the language, and an empty one if that is missing, too.
inline std::string TextIn(GameLanguage language, const LanguageTexts& texts) {
    for (const GameLanguage wanted : {language, GameLanguage::English}) {
        if (const std::string* text = texts.Find(wanted)) return *text;
    }
    return "";
}

}  // namespace Qarn
