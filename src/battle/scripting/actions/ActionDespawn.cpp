/*
 * Despawns the units that have the action's tags, or one of them if the switch is off. The base
 * class reads all that it needs.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets units vanish.
class ActionDespawn final : public ActionKind<ActionDespawn, ActionOnTags> {
public:
    void Execute(FightController& fight) override {
        const auto units = fight.UnitsController().GetUnitsWithTags(Tags());
        // The choice draws from the fight's own generator, not from Chance as in ActionChat.
        for (UnitModel* unit : AllOrOne(units, On(), fight.Random())) unit->Despawn();
    }
};

const BattleActionPart<ActionDespawn, Constants::BattleActionNames::DESPAWN_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
