#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/scripting/actions/ActionRamp.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Shakes the battlefield. The value is the strength.
class ActionQuake final : public ActionKind<ActionQuake, ActionRamp> {
public:
    void Execute(FightController& fight) override { fight.QuakeController().Shake(Duration(), Value()); }
};

const BattleActionPart<ActionQuake, Constants::BattleActionNames::QUAKE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
