#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "localization/GameLanguage.h"

namespace Qarn::GameConfigs {

// How letters look on colours, and on paper.
ENGINE_ENUM(MaterialPresetFontType, std::int32_t, OUTLINE, BASIC);

class MaterialPresetContent final : public JsonRecord {
public:
    const std::string& Path() const { return path_; }

private:
    void Fields(JsonFields& f) override;

    std::string path_;
};

// How a language is written.
class LibLanguageInfo final : public JsonRecord {
public:
    // In the language itself.
    const std::string& LanguageName() const { return languageName_; }
    const std::string& FontSDFPath() const { return fontSDFPath_; }
    // For letters that would look larger or smaller than Latin ones.
    float FontSizeMultiplier() const { return fontSizeMultiplier_; }
    // Throws if the language has none.
    const MaterialPresetContent& GetMaterialPreset(MaterialPresetFontType preset) const {
        return materialPresetTable_.At(preset);
    }

private:
    void Fields(JsonFields& f) override;

    std::string languageName_, fontSDFPath_;
    float fontSizeMultiplier_ = 0;
    Engine::OrderedMap<MaterialPresetFontType, MaterialPresetContent> materialPresetTable_;
};

class LibLocalizationData final : public JsonRecord {
public:
    // Throws if there is none.
    const LibLanguageInfo& GetLanguageInfo(GameLanguage language) const { return languageInfos_.At(language); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<GameLanguage, LibLanguageInfo> languageInfos_;
};

}  // namespace Qarn::GameConfigs
