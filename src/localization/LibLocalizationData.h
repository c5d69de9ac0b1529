#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "localization/GameLanguage.h"

namespace Qarn::GameConfigs {

// Text styles: with an outline, for coloured backgrounds, and without one, for light ones.
ENGINE_ENUM(MaterialPresetFontType, std::int32_t, OUTLINE, BASIC);

// The font material of a text style.
class MaterialPresetContent final : public JsonRecord {
public:
    const std::string& Path() const { return path_; }

private:
    void Fields(JsonFields& f) override;

    std::string path_;
};

// The name, font and text styles of a language.
class LibLanguageInfo final : public JsonRecord {
public:
    // The language's name in the language itself.
    const std::string& LanguageName() const { return languageName_; }
    const std::string& FontSDFPath() const { return fontSDFPath_; }
    // Makes the letters look as large as Latin ones.
    float FontSizeMultiplier() const { return fontSizeMultiplier_; }
    // Throws if the language has no such preset.
    const MaterialPresetContent& GetMaterialPreset(MaterialPresetFontType preset) const;

private:
    void Fields(JsonFields& f) override;

    std::string languageName_, fontSDFPath_;
    float fontSizeMultiplier_ = 0;
    Engine::OrderedMap<MaterialPresetFontType, MaterialPresetContent> materialPresetTable_;
};

// Configuration of the game's languages.
class LibLocalizationData final : public JsonRecord {
public:
    // Throws if the language isn't configured.
    const LibLanguageInfo& GetLanguageInfo(GameLanguage language) const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<GameLanguage, LibLanguageInfo> languageInfos_;
};

}  // namespace Qarn::GameConfigs
