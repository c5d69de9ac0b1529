#include "battle/hub/FightController.h"
#include "battle/scripting/BattleActionsController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Mutes the actions with the tags, or lets them run again.
class ActionFilterAction final : public ActionKind<ActionFilterAction, ActionOnTags> {
public:
    void Execute(FightController& fight) override { fight.BattleActionsController().SetFilter(On(), Tags()); }
};

const BattleActionPart<ActionFilterAction, Constants::BattleActionNames::FILTER_ACTION_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
