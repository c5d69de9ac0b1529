/*
 * Connects the JSON names of the language configuration with the members that hold the values, and
 * looks up languages and their text styles.
 */
#include "localization/LibLocalizationData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void MaterialPresetContent::Fields(JsonFields& f) { f("Path", path_); }

const MaterialPresetContent& LibLanguageInfo::GetMaterialPreset(MaterialPresetFontType preset) const {
    // The reference points into the table, so it is valid as long as this record.
    return materialPresetTable_.At(preset);
}

void LibLanguageInfo::Fields(JsonFields& f) {
    f("LanguageName", languageName_)("FontSDFPath", fontSDFPath_);
    f("FontSizeMultiplier", fontSizeMultiplier_)("MaterialPresetTable", materialPresetTable_);
}

const LibLanguageInfo& LibLocalizationData::GetLanguageInfo(GameLanguage language) const {
    return languageInfos_.At(language);
}

void LibLocalizationData::Fields(JsonFields& f) { f("LanguageInfos", languageInfos_); }

}  // namespace Qarn::GameConfigs
