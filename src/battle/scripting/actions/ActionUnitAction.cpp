#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "combat/units/UnitActionType.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets units play one of their actions once, such as "cheer1".
class ActionUnitAction final : public ActionKind<ActionUnitAction, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        const std::string_view name = row.Word();
        unitActionType_ = UnitActionTypeUtils::GetTypeForString(name);
        if (!unitActionType_) Brimwick::Logging::LogErrorFormat("Units have no action {0}", name);
        face_ = row.Int() != 0;
        flip_ = row.Int() != 0;
    }

    void Execute(FightController& fight) override {
        const auto units = fight.UnitsController().GetUnitsWithTags(Tags());
        for (UnitModel* unit : AllOrOne(units, On(), fight.Random())) {
            if (face_) unit->Face(unit->LevelPosition() + Engine::Vec2(flip_ ? -1 : 1, 0));
            if (unitActionType_) unit->RunUnitAction(*unitActionType_);
        }
    }

private:
    std::optional<UnitActionType> unitActionType_;
    bool face_ = false;  // the unit turns to the right first, or to the left if `flip_` is set
    bool flip_ = false;
};

const BattleActionPart<ActionUnitAction, Constants::BattleActionNames::UNIT_ACTION_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
