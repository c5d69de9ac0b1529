#include "battle/hub/FightController.h"
#include "battle/scripting/actions/ActionRamp.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets it get darker or lighter on a night level.
class ActionLightRamp final : public ActionKind<ActionLightRamp, ActionRamp> {
public:
    void Execute(FightController& fight) override { fight.LightRamp(Value(), Duration()); }
};

const BattleActionPart<ActionLightRamp, Constants::BattleActionNames::LIGHT_RAMP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
