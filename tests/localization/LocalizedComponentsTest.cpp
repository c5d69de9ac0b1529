/*
 * Checks the components that show a text or a sprite for the current language. Each test writes a
 * small template, instantiates it in a running App, then changes the language and looks at what
 * the component shows. None of them writes a text table, so a translated key appears as the key
 * itself.
 */
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "localization/LocRichText.h"
#include "localization/LocalizationManager.h"
#include "localization/RawRichText.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

class LocalizedComponentsTest : public testing::Test {
protected:
    // The template has to be on disk before it is required by name. The name is the same for each
    // call, so a second call in one test would write over the first file.
    Engine::SceneObject& Make(const char* xml) {
        content_.Write("templates/Made.xml", xml);
        return Instantiate(Engine::Template::Require("Made"));
    }
    static void SetLanguage(GameLanguage language) { LocalizationManager::Instance().SetLanguage(language); }
    // Returns the number of visible characters.
    static std::size_t VisibleLength(const Brimwick::LocalizerDrivenText& text) {
        return text.TextComponent().GetTextLayout().Text().glyphs.size();
    }

    Engine::TemporaryFolder content_;
    Engine::App app_{{.contentFolder = content_.Path()}};
};

TEST_F(LocalizedComponentsTest, ShowPlainTextsUnchanged) {
    auto& text = Make("<template><Label key='KEY'/><LocRichText/></template>").Require<LocRichText>();
    // A plain string shows its tags as characters, which makes 3 + 2 + 4 = 9. The same text as
    // Markup is interpreted and leaves the 2 letters.
    text.SetRawText("<b>hi</b>");
    EXPECT_EQ(VisibleLength(text), 9);
    text.SetRawText(Engine::Markup{"<b>hi</b>"});
    EXPECT_EQ(VisibleLength(text), 2);

    const auto& language = LocalizationManager::Instance();
    const Engine::Markup yellow = language.WrapColorOnRichText(language.Translate("now"), {1, 1, 0, 1});
    // The key has no text and so serves as the pattern. The plain argument "<b>" is shown with its
    // 3 characters, while the color tags around "now" are interpreted: 3 + 3 = 6.
    text.SetRawText(language.Translate("{0}{1}", {"<b>", yellow}));
    EXPECT_EQ(VisibleLength(text), 6) << "only the tags of the player's name are shown";

    // A change of language makes the component translate its key again, which replaces the raw
    // text set before.
    SetLanguage(GameLanguage::Thai);
    EXPECT_EQ(text.TextComponent().Text(), "KEY");
}

TEST_F(LocalizedComponentsTest, RaiseRedrawWhenTheLanguageChanges) {
    auto& text = Make("<template><Label/><RawRichText/></template>").Require<RawRichText>();
    const auto draw = [&] { text.SetComponentText(LocalizationManager::Instance().GetCurrentLanguageCode()); };
    text.OnRedrawText.Add(draw);
    // The first text is drawn by hand. The "th" expected below can then come just from the event,
    // since the test doesn't draw again.
    draw();
    SetLanguage(GameLanguage::Thai);
    EXPECT_EQ(text.TextComponent().Text(), "th");
}

TEST_F(LocalizedComponentsTest, RaiseRedrawWhenTheyAreFirstActive) {
    auto& page =
        *Make("<template><node name='Page' active='false'><Label/><RawRichText/></node></template>").Find("Page");
    auto& text = page.Require<RawRichText>();
    const auto draw = [&] { text.SetComponentText(LocalizationManager::Instance().GetCurrentLanguageCode()); };
    text.OnRedrawText.Add(draw);
    draw();
    // The language changes while the page is inactive, so its text is out of date. The first
    // activation has to raise the event to catch up.
    SetLanguage(GameLanguage::Thai);
    page.SetActive(true);
    EXPECT_EQ(text.TextComponent().Text(), "th");
}

TEST_F(LocalizedComponentsTest, ShowTheSpriteOfTheLanguage) {
    // The dictionary has an entry for Thai alone, so English gets the default sprite, which
    // replaces the flag_en of the Image. The node Plain has neither a dictionary nor a default and
    // keeps the sprite of its Image in both languages.
    const Engine::SceneObject& made = Make(R"(
        <template><Image sprite="flags/flag_en"/>
          <LocImage image=".">
            <imageLocalizationData imageLocDictionary="Thai: flags/flag_th" defaultSprite="flags/flag_fr"/>
          </LocImage>
          <node name="Plain"><Image sprite="flags/flag_en"/><LocImage image="."/></node>
        </template>)");
    const auto spriteOf = [](const Engine::SceneObject& object) {
        return object.Require<Engine::Image>().GetSprite()->name;
    };
    EXPECT_EQ(spriteOf(made), "flag_fr");
    SetLanguage(GameLanguage::Thai);
    EXPECT_EQ(spriteOf(made), "flag_th");
    EXPECT_EQ(spriteOf(*made.Find("Plain")), "flag_en") << "it has no others";
}

}  // namespace
}  // namespace Qarn
