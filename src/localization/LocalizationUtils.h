#pragma once

#include <string>

#include "localization/LocalizationManager.h"

namespace Qarn::LocalizationUtils {

// As those who speak it call it.
inline const std::string& GetLanguageName(GameLanguage language) {
    return LocalizationManager::GetLanguageInfo(language).LanguageName();
}

}  // namespace Qarn::LocalizationUtils
