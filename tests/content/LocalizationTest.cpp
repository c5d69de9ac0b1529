/*
 * Checks the game's languages against their fonts, materials and flags, against the source code
 * and against English, which serves as the reference. The fixture loads the configuration first,
 * because LocalizationManager needs it to answer questions about a language. Text tables are
 * parsed into ordered maps, and MissingLetters tells which characters a language couldn't show.
 * Source files are found in "src" below the working directory, so the tests have to run in the
 * project's root folder.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <string_view>

#include "config/LibraryManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "engine/text/FontFile.h"
#include "localization/LocalizationFlagSpriteProvider.h"
#include "localization/LocalizationManager.h"
#include "localization/LocalizationUtils.h"
#include "support/Await.h"

namespace Qarn {
namespace {

using Texts = Engine::OrderedMap<std::string, std::string>;

// Returns the placeholders and tags in a text, which translations must keep: {0:0.0}, <color=#FF8800>.
std::multiset<std::string> PlaceholdersAndTags(const std::string& text) {
    // The result is a multiset, so a translation may change the order but not the number: "{0} of
    // {1}" equals "{1} / {0}", while a text that drops or repeats {0} differs.
    static const std::regex pattern(R"(\{[^}]*\}|</?[a-z][^>]*>)");
    return {std::sregex_token_iterator(text.begin(), text.end(), pattern), {}};
}

// Tests of the game's languages.
class ShippedLanguages : public testing::Test {
protected:
    ShippedLanguages() {
        // The load has to finish before its data is handed to the manager on the next line.
        Await(app_, library_.Load());
        LocalizationManager::Instance().SetConfiguration(library_.LocalizationData());
    }

    static Texts TableOf(const std::string& text) {
        return JSONObjectUtils::LoadStringKeyDictionary<std::string>(ParseJson(text));
    }

    // Returns the letters that are in neither the language's font nor the Latin one.
    static std::string MissingLetters(GameLanguage language, std::string_view text) {
        const std::string& font = LocalizationManager::GetLanguageInfo(language).FontSDFPath();
        // Only the part of the font's name before the first space names the file: "serif SDF"
        // would lead to "serif".
        const auto& own = *Engine::Assets::Require<Engine::FontFile>(Engine::SplitOnce(font, ' ').first);
        const auto& latin = *Engine::Assets::Require<Engine::FontFile>("latin");
        std::string missing;
        while (!text.empty()) {
            const char32_t letter = Engine::TakeCharacter(text);
            // Characters below the space, such as line breaks, need no picture in a font.
            // TakeCharacter shortens the text, which is what ends the loop.
            if (letter >= ' ' && !own.Has(letter) && !latin.Has(letter)) Engine::AppendCharacter(missing, letter);
        }
        return missing;
    }

    GameConfigs::LibraryManager library_;  // destroyed after the app, because worker threads load into it
    Engine::App app_;
};

TEST_F(ShippedLanguages, HaveFontsMaterialsAndFlags) {
    using GameConfigs::MaterialPresetFontType;
    for (GameLanguage language : Engine::Enum::Values<GameLanguage>()) {
        SCOPED_TRACE(Engine::Enum::Name(language));
        // A language's own name must be readable in its own font or the Latin one.
        EXPECT_EQ(MissingLetters(language, LocalizationUtils::GetLanguageName(language)), "");
        EXPECT_GT(LocalizationManager::GetLanguageFontSizeMultiplier(language), 0);
        // Only the lookup matters here: its result is dropped, and an exception means that the
        // material is missing.
        EXPECT_NO_THROW(LocalizationManager::GetLanguageFontSharedMaterial(language, MaterialPresetFontType::OUTLINE));
        EXPECT_NO_THROW(LocalizationManager::GetLanguageFontSharedMaterial(language, MaterialPresetFontType::BASIC));
        EXPECT_TRUE(LocalizationFlagSpriteProvider().ContainsSprite(LocalizationManager::GetFlagSpriteName(language)));
    }
}

// Players would read the key of a text that was forgotten.
TEST_F(ShippedLanguages, HaveTheTextsThatTheCodeNames) {
    const Texts english = TableOf(Engine::Assets::RequireText("Localization/en"));
    const auto isKey = [](std::string_view word) {
        constexpr std::string_view Groups[] = {"UI_", "APP_UI_", "QUEST_", "CLAN_", "SHOP_", "INBOX_", "TUTORIAL_"};
        const auto begins = [&](std::string_view group) { return word.starts_with(group); };
        // Sorts out strings that only look like keys: "UI_OK" is one, but "UI_" is a beginning to
        // which code adds the rest, and "UI_{}" is a pattern to be filled in. A space or line
        // break means prose or code.
        return std::ranges::any_of(Groups, begins) && !word.ends_with('_') && word.find_first_of(" {\n") == word.npos;
    };
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().extension() == ".md") continue;  // their examples name others
        std::ifstream source(entry.path());
        // Splits the source at each quotation mark, so the pieces are the strings as well as the
        // code between them: Show("UI_OK") gives Show(, UI_OK and ). No track is kept of which is
        // which; isKey decides by the look of a piece.
        for (std::string word; std::getline(source, word, '"');) {
            if (isKey(word)) EXPECT_TRUE(english.Find(word)) << entry.path() << " names " << word;
        }
    }
}

TEST_F(ShippedLanguages, HaveTheKeysPlaceholdersAndTagsOfEnglish) {
    const Texts english = TableOf(Engine::Assets::RequireText("Localization/en"));
    std::map<std::string, std::string> lacking;  // the languages without a text
    for (const auto& [code, table] : Engine::Assets::Texts("Localization")) {
        const GameLanguage language = LocalizationManager::GetLanguageForLanguageCode(code);
        const Texts texts = TableOf(table);
        for (const auto& [key, text] : english) {
            // Gathers the codes per key, so a text that two languages lack gives one failure, not
            // two. Each code brings its own space, as in " de fr".
            if (!texts.Find(key)) lacking[key] += " " + code;
        }
        for (const auto& [key, text] : texts) {
            SCOPED_TRACE(code + ": " + key);
            EXPECT_EQ(MissingLetters(language, text), "");
            const std::string* original = english.Find(key);
            // A key that English lacks is reported here, and the next line then has no original to
            // compare with.
            EXPECT_TRUE(original) << "English lacks it";
            if (original) EXPECT_EQ(PlaceholdersAndTags(text), PlaceholdersAndTags(*original));
        }
    }
    for (const auto& [key, languages] : lacking) {
        ADD_FAILURE() << key << " is missing in" << languages << ": tools/texts helps to add it";
    }
}

}  // namespace
}  // namespace Qarn
