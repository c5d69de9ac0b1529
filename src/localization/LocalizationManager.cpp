/*
 * Holds the texts of the current language and supplies translations, fonts and text styles for it.
 * A change of language reads the new table, hands font and translation callback to the engine and
 * then tells the listeners. Until SetConfiguration has been called, a font chosen by language code
 * stands in, and the functions that need the configuration throw. Translate falls back to the key
 * or the unformatted text, so that a faulty table doesn't stop the game.
 */
#include "localization/LocalizationManager.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <exception>
#include <optional>
#include <stdexcept>
#include <vector>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "engine/text/Font.h"
#include "framework/Logging.h"
#include "localization/FormatUtils.h"
#include "localization/PlayerSettings.h"

namespace Qarn {

using Brimwick::Logging;
using GameConfigs::LibLanguageInfo;
using GameConfigs::MaterialPresetFontType;

namespace {

// The language codes in the order of GameLanguage.
constexpr std::array<std::string_view, 17> LANGUAGE_CODES{
    "en", "zh-Hans", "zh-Hant", "fr", "de", "id", "it", "ja", "ko", "ms", "ru", "es", "pt-BR", "vi", "th", "ar", "tr",
};

// The position in the list is the value of the enum, so both have to keep the same order.
std::optional<GameLanguage> FindLanguage(std::string_view code) {
    const auto found = std::ranges::find(LANGUAGE_CODES, code);
    if (found == LANGUAGE_CODES.end()) return std::nullopt;
    return static_cast<GameLanguage>(found - LANGUAGE_CODES.begin());
}

// A text equals an argument made from its own text; a number doesn't, because the copy is a text.
bool IsNumber(const Engine::FormatArgument& argument) { return argument != Engine::FormatArgument(argument.ToText()); }

// Writes a number as the language does, with the decimals that its placeholder in the text asks for: "{0:0.0}".
std::string FormatNumberFor(std::string_view text, std::size_t index, const Engine::FormatArgument& number,
                            GameLanguage language) {
    // For index 1 and "Speed {1:0.0}", this finds "{1:" and cuts out "0.0". A plain "{1}" isn't
    // found, and the specifier stays empty.
    const std::string placeholder = "{" + std::to_string(index) + ":";
    const std::size_t found = text.find(placeholder);
    std::string_view specifier;
    if (found != text.npos) {
        specifier = text.substr(found + placeholder.size());
        specifier = specifier.substr(0, specifier.find('}'));
    }
    return FormatUtils::FormatNumber(number.ToText(specifier), language);
}

// Replaces line breaks and quotes that are escaped twice in some text tables.
std::string ConvertString(std::string_view text) {
    return Engine::Replace(Engine::Replace(text, R"(\")", "\""), R"(\n)", "\n");
}

}  // namespace

LocalizationManager::LocalizationManager()
    : currentLanguage_(PlayerSettings::TryGetOverrideLanguage().value_or(GetDeviceLanguage())) {
    ReadTable();
    // There is no configuration yet, so this takes the fallback font and doesn't call Instance()
    // while the constructor is still running.
    ApplyLanguage();
}

void LocalizationManager::SetLanguage(GameLanguage language) {
    if (language == currentLanguage_) return;
    currentLanguage_ = language;
    ReadTable();
    ApplyLanguage();
    // Listeners such as LocImage ask for the new language at once, so language, table and font
    // have to be in place before this call.
    OnLocalizationUpdated();
    PlayerSettings::SetOverrideLanguage(language);
}

void LocalizationManager::SetConfiguration(const GameConfigs::LibLocalizationData& configuration) {
    configuration_ = std::make_unique<GameConfigs::LibLocalizationData>(configuration);
    // Replaces the fallback font by the configured one. Listeners aren't told, as the texts stay
    // the same.
    ApplyLanguage();
}

// If there is no table for the language, texts show their keys.
void LocalizationManager::ReadTable() {
    // Clearing first means that a failed read leaves keys on the screen, not texts of the previous
    // language.
    localizedTextDict_.clear();
    const std::string path = LOCALIZATION_FOLDER_NAME + ("/" + GetCurrentLanguageCode());
    try {
        const Json table = ParseJson(Engine::Assets::RequireText(path));
        for (std::size_t i = 0; i < table.Keys().size(); ++i) {
            const Json& text = table.Values()[i];
            if (text.GetKind() != Json::Kind::Text) continue;
            localizedTextDict_.insert_or_assign(table.Keys()[i], ConvertString(text.AsText()));
        }
    } catch (const std::exception& error) {
        Logging::LogErrorFormat("{0}: {1}", path, error.what());
    }
}

void LocalizationManager::ApplyLanguage() {
    // The callback refers to this object, which therefore has to exist for as long as it can be
    // called.
    const auto translate = [this](auto& key, auto& arguments) { return Translate(key, arguments).text; };
    if (configuration_) {
        Engine::Language::Set(GetCurrentLanguageFontAsset(), GetLanguageFontSizeMultiplier(currentLanguage_),
                              translate);
    } else {
        Engine::Language::Set(Engine::Assets::Require<Engine::Font>("latin " + GetCurrentLanguageCode()), 1, translate);
    }
}

Engine::Markup LocalizationManager::Translate(std::string_view key) const {
    const auto found = localizedTextDict_.find(key);
    // An empty text counts as missing, so the gap shows up as a key.
    return {found != localizedTextDict_.end() && !found->second.empty() ? found->second : std::string(key)};
}

Engine::Markup LocalizationManager::Translate(std::string_view key, const Engine::TextArguments& arguments) const {
    const Engine::Markup text = Translate(key);
    // Without arguments the text isn't formatted, so braces in it stay as they are.
    if (arguments.empty()) return text;
    try {
        std::vector<Engine::FormatArgument> formatArguments;
        for (const Engine::TextArgument& argument : arguments) {
            formatArguments.push_back(
                IsNumber(argument) ? FormatNumberFor(text.text, formatArguments.size(), argument, currentLanguage_)
                                   : argument.Isolated(IsArabicLanguage()));
        }
        return {Engine::Format(text.text, formatArguments)};
    } catch (const Engine::FormatError&) {
        // If placeholders and arguments don't fit together, the player sees the text with its
        // placeholders.
        return text;
    }
}

std::string LocalizationManager::GetLanguageCodeForLanguage(GameLanguage language) {
    // Throws for a value outside the list.
    return std::string(LANGUAGE_CODES.at(static_cast<std::size_t>(language)));
}

GameLanguage LocalizationManager::GetLanguageForLanguageCode(std::string_view code) {
    if (const auto language = FindLanguage(code)) return *language;
    // A bad code is an error here, whereas GetDeviceLanguage falls back to English.
    throw std::invalid_argument("Bad locale " + std::string(code));
}

std::string LocalizationManager::GetFlagSpriteName(GameLanguage language) {
    return FLAG_SPRITE_PREFIX + GetLanguageCodeForLanguage(language);
}

GameLanguage LocalizationManager::GetDeviceLanguage() {
    const auto [language, region] = Engine::SplitOnce(Engine::App::Locale(), '-');
    // Chinese needs the rest of the locale: "zh-CN" and "zh-Hans-SG" give simplified characters,
    // while "zh-TW" and a bare "zh" give traditional ones.
    if (language == "zh") {
        return region == "CN" || region.starts_with("Hans") ? GameLanguage::ChineseSimp : GameLanguage::ChineseTrad;
    }
    // The list has "pt-BR" but no "pt", so the search below would miss it and return English.
    // "pt-PT" comes here, too.
    if (language == "pt") return GameLanguage::PortugueseBrazil;
    if (language == "in") return GameLanguage::Indonesian;  // the old code, which many phones still use
    return FindLanguage(language).value_or(GameLanguage::English);
}

const LibLanguageInfo& LocalizationManager::GetLanguageInfo(GameLanguage language) {
    const auto& configuration = Instance().configuration_;
    if (!configuration) throw std::logic_error("the configuration of the languages isn't loaded yet");
    // The reference points into the configuration, which SetConfiguration replaces, so it
    // shouldn't be kept beyond that.
    return configuration->GetLanguageInfo(language);
}

std::shared_ptr<const Engine::Font> LocalizationManager::GetLanguageFontAsset(GameLanguage language) {
    return Engine::Assets::Require<Engine::Font>(GetLanguageInfo(language).FontSDFPath());
}

float LocalizationManager::GetLanguageFontSizeMultiplier(GameLanguage language) {
    return GetLanguageInfo(language).FontSizeMultiplier();
}

Engine::LabelStyle LocalizationManager::GetLanguageFontSharedMaterial(GameLanguage language,
                                                                      MaterialPresetFontType preset) {
    const std::string& style = GetLanguageInfo(language).GetMaterialPreset(preset).Path();
    // The preset's path is read as the name of a LabelStyle value.
    return StringEnumMapper::ParseEnumString<Engine::LabelStyle>(style);
}

std::string LocalizationManager::EscapeStringForRichText(std::string_view text) {
    // Similar-looking brackets keep the text from being read as tags.
    return Engine::Replace(Engine::Replace(text, "<", "〈"), ">", "〉");
}

Engine::Markup LocalizationManager::WrapColorOnRichText(const Engine::TextArgument& text,
                                                        const Engine::Color& color) const {
    // The current language decides, not the script of the text itself.
    return IsArabicLanguage() ? WrapColorOnRichTextRTL(text, color) : WrapColorOnRichTextLTR(text, color);
}

Engine::Markup LocalizationManager::WrapColorOnRichTextLTR(const Engine::TextArgument& text,
                                                           const Engine::Color& color) {
    return {"<color=" + Engine::ToText(color) + ">" + text.ToText() + "</color>"};
}

Engine::Markup LocalizationManager::WrapColorOnRichTextRTL(const Engine::TextArgument& text,
                                                           const Engine::Color& color) {
    // Mirrors the left-to-right form: the closing tag comes first and the opening one last.
    return {"</color>" + text.ToText() + "<color=" + Engine::ToText(color) + ">"};
}

}  // namespace Qarn
