#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "config/LibLocalizationData.h"
#include "engine/base/Color.h"
#include "engine/text/Label.h"
#include "engine/text/Language.h"
#include "framework/Singleton.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// Knows the player's language and its texts. All labels follow it.
class LocalizationManager final : public Brimwick::Singleton<LocalizationManager> {
public:
    static constexpr const char* FLAG_SPRITE_PREFIX = "flag_";
    static constexpr const char* LOCALIZATION_FOLDER_NAME = "Localization";
    // Ends the key of a text's plural form.
    static constexpr const char* PLURAL_KEY_SUFFIX = "_PLURAL";

    // Raised when the language has changed, for those who show more than labels with keys.
    Engine::Event<>& OnLocalizationUpdated = Engine::Language::Changed();

    GameLanguage GetCurrentLanguage() const { return currentLanguage_; }
    std::string GetCurrentLanguageCode() const { return GetLanguageCodeForLanguage(currentLanguage_); }
    bool IsArabicLanguage() const { return currentLanguage_ == GameLanguage::Arabic; }
    // Stays for later runs.
    void SetLanguage(GameLanguage language);

    // A key without a text stands for itself. So does a text whose places the arguments can't fill.
    // Tags work in the text and in arguments that are Markup; whatever a player wrote is shown as it is.
    Engine::Markup Translate(std::string_view key) const;
    Engine::Markup Translate(std::string_view key, const Engine::TextArguments& arguments) const;

    // The codes are those of the tables and of the server, which may send others: an unknown one throws.
    static std::string GetLanguageCodeForLanguage(GameLanguage language);
    static GameLanguage GetLanguageForLanguageCode(std::string_view code);
    static std::string GetFlagSpriteName(GameLanguage language);
    // English if the game doesn't speak it.
    static GameLanguage GetDeviceLanguage();

    // The configuration says how each language is written. Until it is loaded, these throw, and labels use Latin
    // letters with the others beside them.
    void SetConfiguration(const GameConfigs::LibLocalizationData& configuration);
    static const GameConfigs::LibLanguageInfo& GetLanguageInfo(GameLanguage language);
    static std::shared_ptr<const Engine::Font> GetLanguageFontAsset(GameLanguage language);
    static float GetLanguageFontSizeMultiplier(GameLanguage language);
    static Engine::LabelStyle GetLanguageFontSharedMaterial(GameLanguage language,
                                                            GameConfigs::MaterialPresetFontType preset);
    std::shared_ptr<const Engine::Font> GetCurrentLanguageFontAsset() const {
        return GetLanguageFontAsset(currentLanguage_);
    }

    // For names in texts that somebody else puts together: their angle brackets can't be taken for tags.
    static std::string EscapeStringForRichText(std::string_view text);
    Engine::Markup WrapColorOnRichText(const Engine::TextArgument& text, const Engine::Color& color) const;
    static Engine::Markup WrapColorOnRichTextLTR(const Engine::TextArgument& text, const Engine::Color& color);
    static Engine::Markup WrapColorOnRichTextRTL(const Engine::TextArgument& text, const Engine::Color& color);

private:
    friend Singleton;
    LocalizationManager();

    void LoadTable();
    void ShowLanguage();

    GameLanguage currentLanguage_;
    std::map<std::string, std::string, std::less<>> localizedTextDict_;
    std::unique_ptr<const GameConfigs::LibLocalizationData> configuration_;
};

}  // namespace Qarn
