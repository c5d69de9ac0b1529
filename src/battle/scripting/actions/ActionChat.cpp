/*
 * Shows a chat bubble for the units with the action's tags, or for one of them. Execute looks up
 * the units when the action runs and passes the text key and the duration on to the
 * ChatBubblesController.
 */
#include "battle/hub/FightController.h"
#include "battle/hud/scenes/ChatBubblesController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "engine/base/Chance.h"
#include "levels/ReadSeconds.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets units say something.
class ActionChat final : public ActionKind<ActionChat, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        duration_ = ReadSeconds(row);
        // This has to be the last read, since it takes all that is left of the row. If nothing is
        // left, the key is empty.
        textKey_ = row.Rest().value_or("");
    }

    void Execute(FightController& fight) override {
        const auto units = fight.UnitsController().GetUnitsWithTags(Tags());
        for (const UnitModel* unit : AllOrOne(units, On(), Engine::Chance::Generator())) {
            fight.ChatBubblesController().AddChatbox(textKey_, *unit, duration_);
        }
    }

private:
    float duration_ = 0;
    std::string textKey_;
};

const BattleActionPart<ActionChat, Constants::BattleActionNames::CHAT_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
