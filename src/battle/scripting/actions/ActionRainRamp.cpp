#include "battle/effects/RainController.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/actions/ActionRamp.h"
#include "engine/base/Numbers.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets it rain more or less. The value is the number of drops.
class ActionRainRamp final : public ActionKind<ActionRainRamp, ActionRamp> {
public:
    void Execute(FightController& fight) override {
        fight.RainController().RainRamp(Engine::ToInt(Value()), Duration());
    }
};

const BattleActionPart<ActionRainRamp, Constants::BattleActionNames::RAIN_RAMP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
