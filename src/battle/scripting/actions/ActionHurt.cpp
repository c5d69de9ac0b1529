/*
 * Passes a number of lives from the row to the LifeController as damage.
 */
#include "battle/hub/FightController.h"
#include "battle/hub/LifeController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Takes lives from the player, unless the battle is decided.
class ActionHurt final : public ActionKind<ActionHurt> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        number_ = row.Int();
    }

    void Execute(FightController& fight) override {
        // This is checked when the action runs, as the battle may end after the row was read.
        // Later damage is dropped, not put off.
        if (!fight.BattleEnded()) fight.LifeController().TakeDamage(number_);
    }

private:
    std::int32_t number_ = 0;
};

const BattleActionPart<ActionHurt, Constants::BattleActionNames::HURT_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
