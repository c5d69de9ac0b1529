#pragma once

#include <string>

#include "localization/LocalizationManager.h"

namespace Qarn::LocalizationUtils {

// Returns the language's name in the language itself.
inline const std::string& GetLanguageName(GameLanguage language) {
    return LocalizationManager::GetLanguageInfo(language).LanguageName();
}

}  // namespace Qarn::LocalizationUtils
