/*
 * Draws cards described in XML and checks single pixels, the sheets built from them and the error
 * messages. The fixture fills a temporary folder with a palette, a backdrop, a figure and a
 * drawing; Draw then adds cards.xml and returns the first card as a picture. The sheet test calls
 * it too, because BuildSheet needs the cards.xml that it writes.
 */
#include "art/Cards.h"

#include <gmock/gmock.h>

#include "art/Drawing.h"
#include "art/Sheet.h"
#include "engine/draw/Picture.h"
#include "support/TemporaryFolder.h"

namespace Art {
namespace {

using Engine::Color32;

constexpr Color32 Red{255, 0, 0, 255}, Blue{0, 0, 255, 255}, Ink{0, 0, 0, 255};

class CardsTest : public testing::Test {
protected:
    CardsTest() {
        folder_.Write("art/palette",
                      "ink #000000 #000000 #000000\nred #FF0000 #FF0000 #FF0000\nblue #0000FF #0000FF #0000FF\n");
        folder_.Write("art/cards/sheet.xml", R"(<sheet large="2"/>)");
        folder_.Write(
            "art/cards/parts/backdrops/plain.svg",
            R"(<svg viewBox="0 0 180 248" stroke="none"><rect width="180" height="248" fill="$color"/></svg>)");
        folder_.Write(
            "art/figures/unit/it/stick.svg",
            R"(<svg viewBox="0 0 4 40" pivot="2 40" stroke="none"><rect width="4" height="40" fill="$red"/></svg>)");
        folder_.Write("art/figures/unit/it/it.xml", R"(<figure><part name="stick"/>
            <animation name="idle" length="1"><pose time="0" stick="0"/></animation>
            <animation name="fall" length="1"><pose time="0" stick="0"/><pose time="1" stick="90"/></animation></figure>)");
        folder_.Write("art/ui/gem.svg",
                      R"(<svg viewBox="0 0 9 9" stroke="none"><rect width="9" height="9" fill="$ink"/></svg>)");
    }

    // The card stands on the second line of cards.xml, which the error test counts on. Each call
    // makes a new reader, so a test can draw one card after another.
    Engine::Picture Draw(const std::string& card) {
        folder_.Write("art/cards/cards.xml", "<cards>\n" + card + "</cards>");
        SvgReader reader{Settings(folder_.Path() + "/art/cards")};
        return Render(ReadCards(folder_.Path() + "/art/cards/cards.xml", reader).at(0).svg, 180, 248);
    }

    Engine::TemporaryFolder folder_;
};

TEST_F(CardsTest, ShowsAFigureAtAMomentOrADrawing) {
    const struct {
        const char* content;
        Color32 center, lowerLeft;
    } cases[] = {
        {R"(figure="unit/it")", Red, Blue},
        {R"(figure="unit/it" animation="fall" time="1")", Blue, Red},
        {R"(drawing="ui/gem")", Ink, Ink},
        {R"(drawing="ui/gem" size="0.5")", Ink, Blue},
        {R"(drawing="ui/gem" size="0.5" at="-50 -50")", Blue, Ink},
    };
    for (const auto& [content, center, lowerLeft] : cases) {
        SCOPED_TRACE(content);
        const Engine::Picture card =
            Draw(std::string(R"(<card name="a" backdrop="plain" color="blue" )") + content + "/>");
        EXPECT_EQ(card.At(90, 124), center);
        EXPECT_EQ(card.At(40, 51), lowerLeft);
    }
}

TEST_F(CardsTest, AreInTheSheetAndInThatForLargeCards) {
    Draw(R"(<card name="card_a" backdrop="plain" color="blue" figure="unit/it"/>)");
    BuildSheet(folder_.Path() + "/art/cards", folder_.Path() + "/built/cards");
    EXPECT_THAT(folder_.Read("built/cards.txt"), testing::HasSubstr("card_a  2 2 180 248 "));
    // The large sheet doubles the size, 180 * 2 and 248 * 2, but not the two numbers before it.
    EXPECT_THAT(folder_.Read("built/cards_large.txt"), testing::HasSubstr("card_a  2 2 360 496 "));
    // The figure lies outside art/cards and still has to be listed with what the sheet was built
    // from.
    EXPECT_THAT(folder_.Read("built/cards.d"), testing::HasSubstr("art/figures/unit/it/it.xml"));
}

TEST_F(CardsTest, SayWhatIsWrongInWhichLine) {
    const struct {
        const char *card, *message;
    } cases[] = {
        {R"(<card name="a" backdrop="plain" color="blue"/>)", "neither a figure nor a drawing"},
        {R"(<card name="a" backdrop="plain" color="blue" figure="unit/at"/>)", "there is no figure 'unit/at'"},
        {R"(<card name="a" backdrop="plain" color="blue" figure="unit/it" animation="fill"/>)", "nearest: fall"},
        {R"(<card name="a" backdrop="plain" color="blu" figure="unit/it"/>)", "nearest: blue"},
    };
    for (const auto& [card, message] : cases) {
        // ThrowsMessage needs something to call, hence the lambda.
        EXPECT_THAT([&] { Draw(card); }, testing::ThrowsMessage<std::runtime_error>(testing::AllOf(
                                             testing::HasSubstr("cards.xml:2: "), testing::HasSubstr(message))));
    }
}

}  // namespace
}  // namespace Art
