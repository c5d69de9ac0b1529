#include "localization/LibLocalizationData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void MaterialPresetContent::Fields(JsonFields& f) { f("Path", path_); }

void LibLanguageInfo::Fields(JsonFields& f) {
    f("LanguageName", languageName_)("FontSDFPath", fontSDFPath_);
    f("FontSizeMultiplier", fontSizeMultiplier_)("MaterialPresetTable", materialPresetTable_);
}

void LibLocalizationData::Fields(JsonFields& f) { f("LanguageInfos", languageInfos_); }

}  // namespace Qarn::GameConfigs
