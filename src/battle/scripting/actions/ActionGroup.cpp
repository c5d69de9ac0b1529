#include "animation/Animatable.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/HasFigures.h"
#include "combat/units/UnitType.h"
#include "framework/Logging.h"
#include "levels/GroupLevelData.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Sends a group of units on a path, as a wave does.
class ActionGroup final : public ActionKind<ActionGroup>, public HasFigures {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        isScoutable_ = row.Int() != 0;
        groupData_.Parse(row.Row().From(row.Row().Count() - row.Left()));
    }

    std::optional<Enemies> GetEnemies() const override {
        const UnitType* type = Type();
        if (!type || groupData_.allegiance != Allegiance::ENEMY) return std::nullopt;
        return Enemies{type, groupData_.number, isScoutable_};
    }

    Engine::Promise<> LoadFigures() const override {
        const UnitType* type = Type();
        return type ? Animatable::Load(type->scmlPath, type->spriteAnimEntityName) : Engine::Promise<>::Resolved();
    }

    void Execute(FightController& fight) override {
        const UnitType* type = Type();
        const Pathway* path = groupData_.pathKey.empty() ? nullptr : fight.Level().GetPathway(groupData_.pathKey);
        if (type && path) return fight.SpawnGroup(groupData_, *type, *path);
        Brimwick::Logging::LogErrorFormat("Action Group run fail, illegal UnitType or Path");
    }

private:
    // Returns null for an unknown type, and for units that can't walk: they would never arrive, nor the battle end.
    const UnitType* Type() const {
        const std::string& key = groupData_.bestiaryUnitTypeKey;
        const UnitType* type = UnitType::HasBestiaryUnitType(key) ? UnitType::GetBestiaryUnitType(key) : nullptr;
        return type && type->velocity > 0 ? type : nullptr;
    }

    bool isScoutable_ = false;  // the report on the level lists the units
    GroupLevelData groupData_;
};

const BattleActionPart<ActionGroup, Constants::BattleActionNames::GROUP_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
