#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Only waits, and passes on to the actions that follow it.
class ActionNop final : public ActionKind<ActionNop> {
public:
    void Execute(FightController&) override {}
};

const BattleActionPart<ActionNop, Constants::BattleActionNames::NOP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
