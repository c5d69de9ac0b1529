/*
 * Applies a named character map to the units with the action's tags, or to one of them. The base
 * class reads the tags and the switch, Parse adds the name, and Execute looks the units up when
 * the action runs.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "battle/units/views/UnitView.h"
#include "engine/base/Chance.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Dresses units in a character map of their figure.
class ActionChangeCmap final : public ActionKind<ActionChangeCmap, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        cmapName_ = row.Text();
    }

    void Execute(FightController& fight) override {
        const auto units = fight.UnitsController().GetUnitsWithTags(Tags());
        for (UnitModel* unit : AllOrOne(units, On(), Engine::Chance::Generator())) {
            // A unit may have no view to dress. The choice comes before this check, so if the one
            // chosen unit has none, nothing changes.
            if (unit->View()) unit->View()->Animatable().ApplyCharacterMap(cmapName_);
        }
    }

private:
    std::string cmapName_;
};

const BattleActionPart<ActionChangeCmap, Constants::BattleActionNames::CHANGE_CMAP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
