/*
 * Checks the text of card attributes and the sheet that lists them. The first test formats single
 * attributes with their units, without any view. The second draws cards, alone or next to an
 * upgrade, and reads the rows back from the labels as text. Both run on the real start scene, and
 * the cards come from the library that is loaded with it.
 */
#include <gmock/gmock.h>

#include <string>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/LocalizationManager.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/attributes/AttributeText.h"
#include "ui/attributes/AttributeViewsHolder.h"

namespace Qarn {
namespace {

using namespace Engine;
using testing::HasSubstr;

class StatSheetTest : public testing::Test {
protected:
    // The order matters: the scene brings the GameManager, and the library used by CardOf can be
    // read only when its configuration has loaded.
    StatSheetTest() {
        Screen::Set(2048, 1536);
        Await(app_, Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->ConfigurationLoaded());
    }

    static Card CardOf(CardBaseId base, std::int32_t rank, std::int32_t level, std::int32_t dups = 0,
                       CardRarity rarity = CardRarity::COMMON) {
        const auto& library = *GameManager::Instance()->FuseEvolveCardLibrary();
        return Card(*library.GetCardDescriptor({base, rarity}), rank, level, dups);
    }

    App app_;
};

TEST_F(StatSheetTest, WritesValuesWithTheirUnits) {
    using enum AttributeFieldUnit;
    // INT, RANGE and DAMAGE cut decimals off, so 12.9 gives 12 and a damage of 10 to 10.9 is the
    // single number 10. PER_SECOND rounds 1.25 to 1.3. An interval divides the damage: 10 to 20
    // every 0.5 seconds is 20–40/s.
    const struct {
        AttributeFieldUnit unit;
        float min, max;
        int decimals;
        float interval;  // negative for none
        const char* text;
    } cases[] = {
        {INT, 12.9f, 0, 0, -1, "+12"},          {FLOAT, 2.5f, 0, 2, -1, "2.5"},       {FLOAT, 3, 0, 2, -1, "3"},
        {FLOAT, 100, 0, 0, -1, "100"},          {PERCENT, 12.5f, 0, 1, -1, "12.5%"},  {SECOND, 2, 0, 1, -1, "2 s"},
        {PER_SECOND, 1.25f, 0, 1, -1, "1.3/s"}, {RANGE, 60, 205.5f, 0, -1, "60–205"}, {DAMAGE, 10, 10.9f, 0, -1, "10"},
        {DAMAGE, 10, 20, 0, 0.5f, "20–40/s"},   {DAMAGE, 10, 20, 0, 0, "10–20/s"},    {DAMAGE, 10, 10.5f, 0, 1, "10/s"},
    };
    for (const auto& [unit, min, max, decimals, interval, text] : cases) {
        AttributeDescriptor attribute(AttributeOwnerType::HERO, AttributeFieldType::HEALTH, min, max);
        attribute.fieldUnit = unit;
        attribute.decimalPlacesToDraw = decimals;
        // Set in every case, but only the INT text is expected to have the sign.
        attribute.doesShowPlusSign = true;
        // An interval of 0 still counts as one. It must not lead to a division: 10 to 20 stays
        // 10–20/s.
        attribute.useInterval = interval >= 0;
        attribute.intervalValue = interval;
        EXPECT_EQ(AttributeText(attribute).text, text);
    }
}

TEST_F(StatSheetTest, ComparesACardWithItsUpgrade) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    auto& sheet = Instantiate(Template::Require("ui/StatSheet"), &canvas).Require<AttributeViewsHolder>();
    // Returns the rows of a part of the sheet: "Damage 7–10 > 8–11; ".
    const auto read = [&](const char* part) {
        std::string rows;
        const SceneObject& parent = *sheet.Object().Find(part);
        // A hidden part reads as empty text, just like one without rows.
        if (!parent.IsActiveSelf()) return rows;
        for (const auto& row : parent.Children()) {
            // Hidden labels read as empty, so a row without a visible next value gets no arrow.
            const auto text = [&](const char* name) {
                const SceneObject& object = row->Part(name);
                return object.IsActiveSelf() ? object.Require<Label>().Text() : "";
            };
            rows += text("Title") + ' ' + text("Text") + text("Number");
            if (const std::string next = text("Next"); !next.empty()) rows += " > " + next;
            rows += "; ";
        }
        return rows;
    };
    const Card archer = CardOf(CardBaseId::TOWER_ARCHER, 1, 1);
    // Compares two ranks. The step needs a duplicate, and this card has none.
    sheet.DrawCardAttributes(archer, CardOf(CardBaseId::TOWER_ARCHER, 2, 1));
    EXPECT_THAT(read("Values"), HasSubstr("Damage 6–10 > "));
    // The semicolon right after the number proves that no next value follows.
    EXPECT_THAT(read("Values"), HasSubstr("Cost 60; ")) << "doesn't change";
    EXPECT_THAT(read("Bonuses"), HasSubstr("Needs a duplicate"));
    // Compares two levels of the same rank. Only the lower end of the damage rises by a whole
    // number, from 6 to 7.
    sheet.DrawCardAttributes(archer, CardOf(CardBaseId::TOWER_ARCHER, 1, 2));
    EXPECT_THAT(read("Values"), HasSubstr("Damage 6–10 > 7–10"));
    sheet.DrawCardAttributes(CardOf(CardBaseId::TOWER_ARCHER, 1, 6), CardOf(CardBaseId::TOWER_ARCHER, 1, 7));
    EXPECT_THAT(read("Values"), HasSubstr("Damage 8–13 > +4%")) << "8.9–13.9 would read the same";

    // A single card has nothing to be compared with, so no row may have an arrow. Its two
    // duplicates show up as the second bonus.
    sheet.DrawCardAttributes(CardOf(CardBaseId::TOWER_ARCHER, 1, 1, 2), true);
    EXPECT_EQ(read("Values").find('>'), std::string::npos);
    EXPECT_THAT(read("Bonuses"), HasSubstr("Bonus 2"));
    LocalizationManager::Instance().SetLanguage(GameLanguage::German);
    // The sheet wasn't drawn again, so it must follow the change of language by itself.
    EXPECT_THAT(read("Values"), testing::Not(HasSubstr("Damage")));

    // Set back first, because the next check looks for English text.
    LocalizationManager::Instance().SetLanguage(GameLanguage::English);
    sheet.DrawCardAttributes(CardOf(CardBaseId::SWORD_HAMMEROFLIGHT, 1, 1, 0, CardRarity::RARE), false);
    EXPECT_THAT(read("Values"), HasSubstr("Ironclads +")) << "the hammer is made against them";
    // Drawn with false, the sheet shows neither upgrades nor bonuses.
    EXPECT_EQ(read("Upgrades") + read("Bonuses"), "");
}

}  // namespace
}  // namespace Qarn
