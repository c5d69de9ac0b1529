/*
 * Turns the units with the action's tags to one side.
 */
#include "battle/hub/FightController.h"
#include "battle/units/UnitsController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets units face right or left.
class ActionFlip final : public ActionKind<ActionFlip, ActionOnTags> {
public:
    void Execute(FightController& fight) override {
        // On() is the side here, not the choice between all units and one, so all tagged units
        // turn.
        for (UnitModel* unit : fight.UnitsController().GetUnitsWithTags(Tags())) unit->FlipX(On());
    }
};

const BattleActionPart<ActionFlip, Constants::BattleActionNames::FLIP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
