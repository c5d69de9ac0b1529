#include "battle/hub/FightController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Changes the player's luck by a value, or sets the part of it that comes from the script.
class ActionLuck final : public ActionKind<ActionLuck> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        luck_ = static_cast<float>(row.Int());
        relative_ = row.Int() != 0;
    }

    void Execute(FightController& fight) override {
        fight.SetLuckFromActions(relative_ ? fight.LuckFromActions() + luck_ : luck_);
    }

private:
    float luck_ = 0;
    bool relative_ = false;
};

const BattleActionPart<ActionLuck, Constants::BattleActionNames::LUCK_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
