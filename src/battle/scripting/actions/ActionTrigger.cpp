/*
 * Passes the on flag and the tags to the triggers controller. It has no values of its own to
 * parse. The TRIGGER test of ActionSwitch asks the same controller about hits.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Arms triggers, or disarms them.
class ActionTrigger final : public ActionKind<ActionTrigger, ActionOnTags> {
public:
    void Execute(FightController& fight) override { fight.BattleTriggersController().EnableTriggers(On(), Tags()); }
};

const BattleActionPart<ActionTrigger, Constants::BattleActionNames::TRIGGER_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
