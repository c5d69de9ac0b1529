/*
 * Checks how texts are looked up, filled with arguments and marked up, and how the language is
 * chosen, stored and changed. The fixture runs an App on two temporary folders, one for the text
 * tables and one for the player's settings. A test can start the App again on the same folders,
 * which shows what outlasts a restart. SetLanguage loads the table of the language, so a test has
 * to write that table first.
 */
#include "localization/LocalizationManager.h"

#include <gmock/gmock.h>

#include <optional>
#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/files/Settings.h"
#include "engine/text/Font.h"
#include "localization/PlayerSettings.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::ThrowsMessage;

class LocalizationManagerTest : public testing::Test {
protected:
    LocalizationManagerTest() {
        // In this raw string the JSON parser turns each double backslash into one. LINES therefore
        // reaches the manager with the two characters backslash and n, which the manager itself
        // has to turn into a line break.
        content_.Write("Localization/en.json", R"({
            "YES": "Yes", "EMPTY": "", "WAVE": "Wave {0} of {1}", "BROKEN": "{0} of {", "NUMBER": 3,
            "LINES": "one\\ntwo \\\"three\\\" \\t"})");
        content_.Write("Localization/de.json", R"({"YES": "Ja"})");
        Start();
    }
    // The old App is gone before the new one starts. Both folders stay, so a language stored by
    // the old App is found by the new one.
    void Start(std::string locale = "") {
        app_.reset();
        app_.emplace(
            Engine::AppOptions{.contentFolder = content_.Path(), .playerFolder = player_.Path(), .locale = locale});
    }
    static LocalizationManager& Manager() { return LocalizationManager::Instance(); }

    // The folders are declared before the App and are therefore destroyed after it.
    Engine::TemporaryFolder content_, player_;
    std::optional<Engine::App> app_;
    Engine::CapturedLog log_;
};

// A text that is empty or no string counts as missing, and the key is shown instead. A key without
// a text is still filled with the arguments, as "UNKNOWN {0}" shows. With too few arguments, or a
// brace that isn't closed, the whole pattern stays unfilled: WAVE with just 2 doesn't become "Wave
// 2 of {1}". Of the escapes in LINES, the line break and the quotes are resolved and \t is left
// alone.
TEST_F(LocalizationManagerTest, FallsBackToKeysAndPlaceholders) {
    const struct {
        const char* key;
        Engine::TextArguments arguments;
        const char* text;
    } cases[] = {
        {"YES", {}, "Yes"},
        {"YES", {1}, "Yes"},
        {"", {}, ""},
        {"EMPTY", {}, "EMPTY"},
        {"NUMBER", {}, "NUMBER"},
        {"UNKNOWN {0}", {1}, "UNKNOWN 1"},
        {"WAVE", {2, "x"}, "Wave 2 of x"},
        {"WAVE", {2}, "Wave {0} of {1}"},
        {"BROKEN", {2}, "{0} of {"},
        {"LINES", {}, "one\ntwo \"three\" \\t"},
    };
    for (const auto& [key, arguments, text] : cases) EXPECT_EQ(Manager().Translate(key, arguments).text, text) << key;
}

TEST_F(LocalizationManagerTest, StartsWithTheLanguageOfThePlayerOrTheDevice) {
    // A region without a language of its own is ignored, as in de-AT, and an unsupported language
    // gives English. The code "in" is the old one for Indonesian. Chinese is simplified for CN and
    // Hans, and traditional otherwise.
    const struct {
        const char* locale;
        GameLanguage language;
    } cases[] = {
        {"", GameLanguage::English},          {"nl-NL", GameLanguage::English},
        {"de-AT", GameLanguage::German},      {"pt-PT", GameLanguage::PortugueseBrazil},
        {"ms", GameLanguage::Malay},          {"in-ID", GameLanguage::Indonesian},
        {"zh-CN", GameLanguage::ChineseSimp}, {"zh-Hans-SG", GameLanguage::ChineseSimp},
        {"zh-TW", GameLanguage::ChineseTrad}, {"zh", GameLanguage::ChineseTrad},
    };
    for (const auto& [locale, language] : cases) {
        Start(locale);
        EXPECT_EQ(Manager().GetCurrentLanguage(), language) << locale;
    }
    // The player's choice is stored and wins over the device after a restart. A stored name that
    // is no language is passed over, so the device decides again.
    Manager().SetLanguage(GameLanguage::Thai);
    Start("de");
    EXPECT_EQ(Manager().GetCurrentLanguage(), GameLanguage::Thai);
    Engine::Settings::SetText(PlayerSettings::OVERRIDE_LANGUAGE_KEY, "Latin");
    Start("de");
    EXPECT_EQ(Manager().GetCurrentLanguage(), GameLanguage::German);
}

TEST_F(LocalizationManagerTest, RaisesItsEventWhenTheNewTextsAreLoaded) {
    // English is already the current language, so choosing it raises nothing, and the list holds
    // one entry. That entry is "Ja" and not "Yes", so the handler ran after the German table was
    // loaded.
    std::vector<std::string> texts;
    Manager().OnLocalizationUpdated.Add([&] { texts.push_back(Manager().Translate("YES").text); });
    Manager().SetLanguage(GameLanguage::English);
    Manager().SetLanguage(GameLanguage::German);
    EXPECT_THAT(texts, ElementsAre("Ja"));
    EXPECT_EQ(PlayerSettings::TryGetOverrideLanguage(), GameLanguage::German);
    Manager().SetLanguage(GameLanguage::Thai);  // has no text table in this test
    EXPECT_EQ(Manager().Translate("YES").text, "YES");
}

TEST_F(LocalizationManagerTest, StoresTheLanguageEvenIfAHandlerThrows) {
    int errors = 0;
    // The exception of the handler goes to the reporter and doesn't leave SetLanguage. The
    // reporter refers to the local counter, so the previous one is put back before the test ends.
    const auto before = Engine::SetErrorReporter([&](std::exception_ptr) { ++errors; });
    Manager().OnLocalizationUpdated.Add([] { throw std::runtime_error("broken"); });
    Manager().SetLanguage(GameLanguage::German);
    Engine::SetErrorReporter(before);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(PlayerSettings::TryGetOverrideLanguage(), GameLanguage::German);
}

TEST_F(LocalizationManagerTest, ConvertsLanguageCodes) {
    // The way there and back works just if no two languages share a code.
    for (GameLanguage language : Engine::Enum::Values<GameLanguage>()) {
        const std::string code = LocalizationManager::GetLanguageCodeForLanguage(language);
        EXPECT_EQ(LocalizationManager::GetLanguageForLanguageCode(code), language);
    }
    EXPECT_EQ(LocalizationManager::GetFlagSpriteName(GameLanguage::PortugueseBrazil), "flag_pt-BR");
    // Codes are compared with their case, so pt-br is refused although pt-BR exists.
    EXPECT_THAT([] { LocalizationManager::GetLanguageForLanguageCode("pt-br"); },
                ThrowsMessage<std::invalid_argument>("Bad locale pt-br"));
}

TEST_F(LocalizationManagerTest, WrapsColorsInTheDirectionOfTheLanguage) {
    const Engine::Color red{1, 0, 0, 1};
    EXPECT_EQ(Manager().WrapColorOnRichText("a", red).text, "<color=#FF0000FF>a</color>");
    Manager().SetLanguage(GameLanguage::Arabic);
    // For a language written from right to left the closing tag comes first and the opening one
    // last.
    EXPECT_EQ(Manager().WrapColorOnRichText("a", red).text, "</color>a<color=#FF0000FF>");
    EXPECT_EQ(LocalizationManager::EscapeStringForRichText("<b>"), "〈b〉");
}

// A name in the other direction is enclosed in U+2068 and U+2069, which keep it from reordering
// the text around it. In English that is the Arabic name, in Arabic it is Robin. Markup and
// numbers are inserted without these characters.
TEST_F(LocalizationManagerTest, IsolatesNamesOfTheOtherTextDirection) {
    content_.Write("Localization/ar.json", R"({"WAVE": "{0}: {1}"})");
    const char* amira = "أميرة";
    const Engine::Markup three{"<b>3</b>"};
    EXPECT_EQ(Manager().Translate("WAVE", {amira, "Robin"}).text, "Wave \u2068أميرة\u2069 of Robin");
    EXPECT_EQ(Manager().Translate("WAVE", {three, 3}).text, "Wave <b>3</b> of 3");
    Manager().SetLanguage(GameLanguage::Arabic);
    EXPECT_EQ(Manager().Translate("WAVE", {amira, "Robin"}).text, "أميرة: \u2068Robin\u2069");
    EXPECT_EQ(Manager().Translate("WAVE", {three, 3}).text, "<b>3</b>: 3");
}

}  // namespace
}  // namespace Qarn
