/*
 * Switches whole scenery objects active or inactive, according to the on flag. The VISIBLE test of
 * ActionSwitch reads the active state of static items, so a switch can react to it.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/SceneryNodes.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Shows or hides scenery.
class ActionVisible final : public ActionKind<ActionVisible, ActionOnTags> {
public:
    void Execute(FightController& fight) override {
        ForEachSceneryNode(fight.LevelController(), Tags(), [this](Node& node) { node.Object().SetActive(On()); });
    }
};

const BattleActionPart<ActionVisible, Constants::BattleActionNames::VISIBLE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
