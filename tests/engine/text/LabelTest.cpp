/*
 * Tests labels as the UI uses them: templates become scene objects, Step lets the layout catch up,
 * and the tests then read glyphs, sizes, carets or the quads that Draw puts into a Painter.
 * Expected heights are computed from the font size and LineHeight. The last test works without the
 * fixture: it opens a window and looks at the pixels of a screenshot, and is skipped if no window
 * can be created.
 */
#include "engine/text/Label.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/files/Assets.h"
#include "engine/platform/Window.h"
#include "engine/text/Font.h"
#include "engine/text/Language.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

using testing::ElementsAre;

constexpr float LineHeight = 1.2f;  // relative to the font size

class LabelTest : public UiTest {
protected:
    LabelTest() { content_.Write("shaders/text.glsl", ""); }

    // The visible characters, without tags and spaces.
    static std::size_t LettersOf(Label& label) {
        const auto& glyphs = label.GetTextLayout().Text().glyphs;
        return std::count_if(glyphs.begin(), glyphs.end(), [](auto& glyph) { return !glyph.isSpace; });
    }
};

TEST_F(LabelTest, ReadsMarkupOnlyInTheGamesOwnTexts) {
    Label& label = Make("<template><Label text='&lt;b>hi&lt;/b>'/></template>").Require<Label>();
    // The escaped brackets in the template decode to bold tags, and a template's text is read as
    // markup.
    EXPECT_EQ(LettersOf(label), 2);
    label.SetText("<b>hi</b>");
    // SetText takes its string literally, so the tags count as well: 3 + 2 + 4 letters.
    EXPECT_EQ(LettersOf(label), 9);
    label.SetMarkup("<b>hi</b>");
    EXPECT_EQ(LettersOf(label), 2);
    label.SetText("<b>hi</b>");
    Language::Set(Assets::Require<Font>("latin en"), 1, [](auto& key, auto&) { return "<b>" + key + "</b>"; });
    // Changing the language must not turn a literal text into markup, even though this translator
    // puts bold tags around its keys.
    EXPECT_EQ(LettersOf(label), 9);
    label.SetKey({"UI_YES"});
    EXPECT_EQ(LettersOf(label), 6);
    // This translator returns its first argument, which shows how arguments are inserted: a plain
    // string keeps its tags as visible characters, while a Markup argument has them applied.
    Language::Set(Assets::Require<Font>("latin en"), 1, [](auto&, auto& arguments) { return arguments[0].ToText(); });
    label.SetKey({"UI_NAME"}, {"<b>hi</b>"});
    EXPECT_EQ(LettersOf(label), 9);
    label.SetKey({"UI_NAME"}, {Markup{"<b>hi</b>"}});
    EXPECT_EQ(LettersOf(label), 2);
}

TEST_F(LabelTest, FollowsThePlayersLanguage) {
    Label& label = Make("<template rect='1000 auto'><Label key='UI_YES' size='50'/></template>").Require<Label>();
    Label& name =
        Make("<template rect='1000 auto'><Label text='Yes' size='50' font='latin en'/></template>").Require<Label>();
    EXPECT_EQ(label.Text(), "UI_YES");
    // The factor 1.5 enlarges text in the language's font, so 50 becomes 75. The second label
    // names its own font and thereby keeps 50.
    Language::Set(Assets::Require<Font>("thai th"), 1.5f, [](auto&, auto&) { return "ใช่"; });
    Step();
    EXPECT_EQ(label.Text(), "ใช่");
    EXPECT_FLOAT_EQ(label.Object().GetRectTransform().Size().y, 75 * LineHeight);
    EXPECT_FLOAT_EQ(name.Object().GetRectTransform().Size().y, 50 * LineHeight);
}

TEST_F(LabelTest, MeasuresItsText) {
    SceneObject& row = Make(R"(
        <template rect="auto auto" row="10">
          <node name="Gold"><Label text="1"/></node>
          <node name="Tip" rect="200 auto"><Label text="A tip that needs more than one line"/></node>
        </template>)");
    Label& gold = row.Part<Label>("Gold");
    Step();
    const float digit = gold.Object().GetRectTransform().Size().x;
    // The row is as wide as its parts plus the gap of 10, and as high as the wrapped tip, whose
    // lines are 48 high at size 40.
    EXPECT_FLOAT_EQ(row.GetRectTransform().Size().x, digit + 10 + 200);
    EXPECT_FLOAT_EQ(row.GetRectTransform().Size().y,
                    row.Part<Label>("Tip").GetTextLayout().Lines().size() * 40 * LineHeight);
    gold.SetText("111");
    row.Find("Tip")->GetRectTransform().SetLength(0, 1000);
    Step();
    EXPECT_FLOAT_EQ(gold.Object().GetRectTransform().Size().x, 3 * digit);
    EXPECT_FLOAT_EQ(row.GetRectTransform().Size().y, 40 * LineHeight) << "the tip has room for a single line";
    EXPECT_EQ(gold.GetTextLayout().Lines().size(), 1) << "fits into the width that it asked for";
}

TEST_F(LabelTest, DrawsAllOutlinesBehindAllLetters) {
    Label& label = Make("<template><Label color='#FFFFFF80' text='a &lt;color=#FF000080>b&lt;/color>'/></template>")
                       .Require<Label>();
    Painter painter;
    label.Draw(painter);
    std::vector<std::string> quads;
    // A quad has four vertices, and the first one's colour stands for it. The space adds no quad.
    for (std::size_t i = 0; i < painter.Vertices().size(); i += 4)
        quads.push_back(ToText(ToColor(painter.Vertices()[i].color)));
    // The tag's colour replaces the label's, but the opacities multiply: 128 * 128 / 255 gives 64,
    // which is 40 in hexadecimal. The outlines fade along with their letters.
    EXPECT_THAT(quads, ElementsAre("#3D244080", "#3D244040", "#FFFFFF80", "#FF000040"));
    EXPECT_EQ(painter.Batches().size(), 1);
}

TEST_F(LabelTest, ShowsTheFirstTextsAtOnceAndLongOnesWithinSomeFrames) {
    const auto countShown = [](Label& label) {
        Painter painter;
        label.Draw(painter);
        return painter.Vertices().size() / 4 / 2;  // each letter has an outline
    };
    std::string ascii, chinese;
    for (char letter = '!'; letter <= '~'; ++letter) ascii += letter;
    for (char second = 0; second < 5; ++second) {
        for (char third = 0; third < 64; ++third) {
            // The three bytes encode the characters from U+4E00 to U+4F3F, 320 in a row.
            chinese += {'\xE4', static_cast<char>(0xB8 + second), static_cast<char>(0x80 + third)};
        }
    }
    Label& title = Make("<template><Label font='latin en'/></template>").Require<Label>();
    title.SetText(ascii);
    EXPECT_EQ(countShown(title), ascii.size());
    Label& message = Make("<template><Label font='chinese zh-Hans'/></template>").Require<Label>();
    message.SetText(chinese);
    EXPECT_LT(countShown(message), 5 * 64);
    for (int frame = 0; frame < 10; ++frame) {
        Step();
        countShown(message);
    }
    EXPECT_EQ(countShown(message), 5 * 64);
}

TEST_F(LabelTest, FindsTheCaret) {
    Label& label = Make("<template rect='400 100'><Label text='ab' align='top right'/></template>").Require<Label>();
    const Rect end = label.CaretAt(2);
    // The origin is the centre of the 400 by 100 rectangle, so its top right corner is (200, 50),
    // and the caret reaches down by one line of 48 to y = 2.
    EXPECT_FLOAT_EQ(end.min.x, 200);
    EXPECT_FLOAT_EQ(end.max.y, 50);
    EXPECT_FLOAT_EQ(end.min.y, 50 - 40 * LineHeight);
    EXPECT_EQ(label.OffsetAt({1000, 0}), 2);
    EXPECT_EQ(label.OffsetAt({-1000, 0}), 0);
}

// Uses the game's shader.
TEST(LabelDrawingTest, ShowsALetterWithItsOutline) {
    App app;
    // SDL chooses its video driver when video is initialised, so the variable has to be set before
    // the window is created.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    // The optional lets the window be created inside the try block and still live until the end of
    // the test.
    std::optional<Window> window;
    try {
        window.emplace(Window::Options{.width = 100, .height = 100});
    } catch (const std::exception& error) {
        GTEST_SKIP() << "NOTHING IS TESTED THAT DRAWS: " << error.what();
    }
    SceneObject::Create().Add<Camera>().SetSize(50);
    Label& label = SceneObject::Create().Add<Label>();
    label.SetText("l");
    label.SetSize(100);
    app.Step(0.01f);

    // The colours along the centre line of the screen, without blended pixels.
    std::vector<std::string> colors;
    const Picture drawn = window->TakeScreenshot();
    for (int x = 1; x < drawn.width; ++x) {
        const std::string color = ToText(ToColor(drawn.At(x, 50)));
        // A pixel counts if it equals its left neighbour, which drops the blended edges. A run of
        // one colour is recorded once.
        const bool lasts = drawn.At(x, 50) == drawn.At(x - 1, 50);
        if (lasts && (colors.empty() || colors.back() != color)) colors.push_back(color);
    }
    EXPECT_THAT(colors, ElementsAre("#000000FF", "#3D2440FF", "#FFFFFFFF", "#3D2440FF", "#000000FF"));
}

}  // namespace
}  // namespace Engine
