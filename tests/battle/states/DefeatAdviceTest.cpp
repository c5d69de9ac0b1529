#include "battle/states/DefeatAdvice.h"

#include "battle/hub/ManaController.h"
#include "battle/units/UnitModel.h"
#include "levels/hints/Hint.h"
#include "support/BattleTest.h"

namespace Qarn {

class DefeatAdviceTest : public BattleTest {};

TEST_F(DefeatAdviceTest, ItFitsTheDefeatAndChanges) {
    StartRows();  // with plenty of mana
    Enemy("wolf/runner", {500, 384}).escaped = true;
    std::vector<const Hint*> told;
    for (const char* advice : {"mana", "wolf", "block", "odds", "mana"}) {
        EXPECT_EQ(FindDefeatAdvice(*fight, told)->hintId, advice);
    }
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    EXPECT_EQ(FindDefeatAdvice(*fight, told)->hintId, "wolf") << "nothing is left to spend";
}

}  // namespace Qarn
