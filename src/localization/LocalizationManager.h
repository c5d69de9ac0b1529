#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/text/Label.h"
#include "engine/text/Language.h"
#include "framework/Singleton.h"
#include "localization/GameLanguage.h"
#include "localization/LibLocalizationData.h"

namespace Qarn {

// The player's language and its texts. All labels update when the language changes.
class LocalizationManager final : public Brimwick::Singleton<LocalizationManager> {
public:
    static constexpr const char* FLAG_SPRITE_PREFIX = "flag_";
    static constexpr const char* LOCALIZATION_FOLDER_NAME = "Localization";
    // Suffix of the key for the plural form of a text.
    static constexpr const char* PLURAL_KEY_SUFFIX = "_PLURAL";

    // Raised when the language has changed. Labels with keys update without it.
    Engine::Event<>& OnLocalizationUpdated = Engine::Language::Changed();

    GameLanguage GetCurrentLanguage() const { return currentLanguage_; }
    std::string GetCurrentLanguageCode() const { return GetLanguageCodeForLanguage(currentLanguage_); }
    bool IsArabicLanguage() const { return currentLanguage_ == GameLanguage::Arabic; }
    // Also stores the language for later runs.
    void SetLanguage(GameLanguage language);

    // Returns the key if it has no text, and the text with its placeholders if the arguments don't fit. Tags work in
    // the text and in arguments of type Markup; other arguments, such as players' names, are shown unchanged.
    Engine::Markup Translate(std::string_view key) const;
    Engine::Markup Translate(std::string_view key, const Engine::TextArguments& arguments) const;

    // Language codes are used by text tables and the server. GetLanguageForLanguageCode throws for an unknown one.
    static std::string GetLanguageCodeForLanguage(GameLanguage language);
    static GameLanguage GetLanguageForLanguageCode(std::string_view code);
    static std::string GetFlagSpriteName(GameLanguage language);
    // Returns English if the game doesn't support the device's language.
    static GameLanguage GetDeviceLanguage();

    // Sets the configuration with the fonts of all languages. Until then, the following functions throw, and labels use
    // the Latin font with the others as fallback.
    void SetConfiguration(const GameConfigs::LibLocalizationData& configuration);
    static const GameConfigs::LibLanguageInfo& GetLanguageInfo(GameLanguage language);
    static std::shared_ptr<const Engine::Font> GetLanguageFontAsset(GameLanguage language);
    static float GetLanguageFontSizeMultiplier(GameLanguage language);
    static Engine::LabelStyle GetLanguageFontSharedMaterial(GameLanguage language,
                                                            GameConfigs::MaterialPresetFontType preset);
    std::shared_ptr<const Engine::Font> GetCurrentLanguageFontAsset() const {
        return GetLanguageFontAsset(currentLanguage_);
    }

    // Replaces angle brackets, so that a name can't contain tags when it is inserted into rich text.
    static std::string EscapeStringForRichText(std::string_view text);
    Engine::Markup WrapColorOnRichText(const Engine::TextArgument& text, const Engine::Color& color) const;
    static Engine::Markup WrapColorOnRichTextLTR(const Engine::TextArgument& text, const Engine::Color& color);
    static Engine::Markup WrapColorOnRichTextRTL(const Engine::TextArgument& text, const Engine::Color& color);

private:
    friend Singleton;
    LocalizationManager();

    void ReadTable();
    void ApplyLanguage();

    GameLanguage currentLanguage_;
    std::map<std::string, std::string, std::less<>> localizedTextDict_;
    std::unique_ptr<const GameConfigs::LibLocalizationData> configuration_;
};

}  // namespace Qarn
