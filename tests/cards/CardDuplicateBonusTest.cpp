#include <gtest/gtest.h>

#include "cards/CommonCardTypeData.h"
#include "support/Row.h"

namespace Qarn {
namespace {

TEST(CardDuplicateBonus, CurvesBelongToTheTargetBeforeThem) {
    CommonCardTypeData data;
    EXPECT_TRUE(
        data.TryParse(Row("dup_bonus vigor icon up title T text X target damage_x cap 10 linear 5 "
                          "target health power 0.5 3 score linear 20 score_x linear 2")));
    const CardDuplicateBonus& bonus = data.duplicateBonuses.At("vigor");
    EXPECT_EQ(bonus.iconFrame, "up");
    EXPECT_EQ(bonus.targets.At("damage_x").Evaluate(3), 15);
    EXPECT_EQ(bonus.targets.At("damage_x").Evaluate(12), 50);
    EXPECT_EQ(bonus.targets.At("health").Evaluate(4), 6);
    EXPECT_EQ(bonus.Score(2), 40);
    EXPECT_FLOAT_EQ(bonus.ScoreX(3), 0.06f);

    EXPECT_FALSE(data.TryParse(Row("health 5")));
}

}  // namespace
}  // namespace Qarn
