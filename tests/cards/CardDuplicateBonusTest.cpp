/*
 * Checks the bonuses that a card gets for duplicates: first how a row is parsed into curves over
 * the number of duplicates, then how a value of such a curve becomes text for the player.
 */
#include <gtest/gtest.h>

#include "cards/CommonCardTypeData.h"
#include "engine/App.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(CardDuplicateBonus, CurvesBelongToTheTargetBeforeThem) {
    CommonCardTypeData data;
    EXPECT_TRUE(
        data.TryParse(Row("dup_bonus vigor icon up title T text X target damage_x cap 10 linear 5 "
                          "target health power 0.5 3 score linear 20 score_x linear 2")));
    // The cap limits the count and not the result: 12 duplicates count as 10 and give 10 * 5 = 50.
    // The power curve gives 3 * 4^0.5 = 6, and score_x is a percentage, so 3 * 2 becomes 0.06.
    const CardDuplicateBonus& bonus = data.duplicateBonuses.At("vigor");
    EXPECT_EQ(bonus.iconFrame, "up");
    EXPECT_EQ(bonus.targets.At("damage_x").Evaluate(3), 15);
    EXPECT_EQ(bonus.targets.At("damage_x").Evaluate(12), 50);
    EXPECT_EQ(bonus.targets.At("health").Evaluate(4), 6);
    EXPECT_EQ(bonus.Score(2), 40);
    EXPECT_FLOAT_EQ(bonus.ScoreX(3), 0.06f);

    EXPECT_FALSE(data.TryParse(Row("health 5")));
}

TEST(CardDuplicateBonus, ShowsFactorsAsPercentages) {
    const Engine::TemporaryFolder content;
    content.Write("Localization/en.json", R"({"CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_MINO": "+{0}% to minotaurs",
        "CARD_DUP_BONUS_TARGET_VALUE_DAMAGE_GENERIC": "+{0}%"})");
    const Engine::App app({.contentFolder = content.Path()});
    const auto textOf = [](std::string_view target, float value) {
        return CardDuplicateBonusUtils::GetCardDuplicateBonusTargetValueText(target, value).text;
    };
    // A multiplier is a fraction and is multiplied by 100, while damage_x already is a percentage.
    // It finds its text under DAMAGE_GENERIC, and a target without a text gives an empty string.
    EXPECT_EQ(textOf("multipliers_mino", 0.5f), "+50.0% to minotaurs");
    EXPECT_EQ(textOf("damage_x", 12.5f), "+12.5%");
    EXPECT_EQ(textOf("luck", 1), "");
}

}  // namespace
}  // namespace Qarn
