/*
 * Checks a component that shows the translation of a text key and refreshes it when the language
 * changes. The fixture instantiates it from a template file next to a Label, and a fake language
 * makes key, arguments and language visible in the shown text.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/templates/Template.h"
#include "engine/text/Font.h"
#include "framework/localization/BaseLocText.h"
#include "support/TemporaryFolder.h"

namespace Brimwick {
namespace {

struct Headline : BaseLocText {};
ENGINE_COMPONENT(Headline);

// Sets a language in which a text is "en:KEY(first argument)".
void SetLanguage(const std::string& language) {
    Engine::Language::Set(Engine::Assets::Require<Engine::Font>("latin en"), 1, [language](auto& key, auto& arguments) {
        return language + ":" + key + (arguments.empty() ? "" : "(" + arguments[0].ToText() + ")");
    });
    // Calling the event makes texts that are already on show translate again.
    Engine::Language::Changed()();
}

class LocalizedTextTest : public testing::Test {
protected:
    LocalizedTextTest() {
        // The file must exist before the template is required below, and the label's key is the
        // one that the headline starts with.
        content_.Write("templates/Headline.xml", R"(<template><Headline/><Label key="HELLO"/></template>)");
        SetLanguage("en");
        title = &Instantiate(Engine::Template::Require("Headline")).Require<Headline>();
    }
    std::string Shown() const { return title->TextComponent().Text(); }

    // Declared before app, which takes its path, and therefore destroyed after it.
    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    Headline* title;
};

TEST_F(LocalizedTextTest, ShowsItsKeyWithArguments) {
    EXPECT_EQ(Shown(), "en:HELLO");
    title->SetTextKeyWithFormat("WAVE", {3});
    EXPECT_EQ(Shown(), "en:WAVE(3)");
    // A new key keeps the arguments of the old one, hence the 3.
    title->SetTextKey("LEVEL");
    EXPECT_EQ(Shown(), "en:LEVEL(3)");
    title->FormatText({"y"});
    SetLanguage("de");
    EXPECT_EQ(Shown(), "de:LEVEL(y)");
    title->SetTextKeyWithFormat({.textKey = "", .textArgs = {}});
    EXPECT_EQ(Shown(), "");
}

TEST_F(LocalizedTextTest, ShowsAnotherTextUntilTheLanguageChanges) {
    title->TextComponent().SetText("12%");
    // The localizer still listens, so the text set by hand gives way to the key's translation.
    // Once unsubscribed, "13%" stays.
    SetLanguage("de");
    EXPECT_EQ(Shown(), "de:HELLO");
    title->TextComponent().SetText("13%");
    title->UnsubscribeLocalizer();
    SetLanguage("en");
    EXPECT_EQ(Shown(), "13%");
}

}  // namespace
}  // namespace Brimwick
