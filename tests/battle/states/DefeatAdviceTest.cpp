/*
 * Checks which advice follows a defeat and which enemies count as its winners, namely the types of
 * the units marked as escaped.
 */
#include "battle/states/DefeatAdvice.h"

#include <utility>

#include "battle/hub/ManaController.h"
#include "battle/units/UnitModel.h"
#include "combat/units/UnitType.h"
#include "levels/hints/Hint.h"
#include "support/BattleTest.h"

namespace Qarn {

class DefeatAdviceTest : public BattleTest {};

TEST_F(DefeatAdviceTest, ItFitsTheDefeatAndChanges) {
    StartRows();  // with plenty of mana
    Enemy("wolf/runner", {500, 384}).escaped = true;
    // The test never fills this list itself; FindDefeatAdvice uses it to avoid repeating itself.
    // After the four hints that fit, it starts again with the first.
    std::vector<const Hint*> told;
    for (const char* advice : {"mana", "wolf", "block", "odds", "mana"}) {
        EXPECT_EQ(FindDefeatAdvice(*fight, told)->hintId, advice);
    }
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    EXPECT_EQ(FindDefeatAdvice(*fight, told)->hintId, "wolf") << "nothing is left to spend";
}

TEST_F(DefeatAdviceTest, OfEqualWinnersTheFirstOneIsShown) {
    constexpr const char* Wolf = "wolf/runner";
    constexpr const char* Minotaur = "mino/grunt";
    // Both orders are tried, so a fixed order, such as one by name, could not pass.
    for (const auto& [first, second] : {std::pair(Wolf, Minotaur), std::pair(Minotaur, Wolf)}) {
        StartRows();
        for (const char* enemy : {first, second}) Enemy(enemy, {500, 384}).escaped = true;
        const std::vector<const UnitType*> winners = FindWinners(*fight);
        ASSERT_EQ(winners.size(), 2);
        // The order of appearance decides only in a tie, so equal wards are a precondition of the
        // last check.
        ASSERT_EQ(winners[0]->wards, winners[1]->wards);
        EXPECT_EQ(winners[0]->name, first);
    }
}

}  // namespace Qarn
