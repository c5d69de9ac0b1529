#include <vector>

#include "battle/hub/FightController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Opens or closes cells of the collision map. The tags are the values of the cells.
class ActionOpen final : public ActionKind<ActionOpen, ActionOnTags> {
public:
    void Execute(FightController& fight) override {
        const std::vector<std::int32_t> regions(Tags().begin(), Tags().end());
        CollisionMapLevelData& map = fight.Level().CollisionMap();
        On() ? map.OpenRegions(regions) : map.CloseRegions(regions);
    }
};

const BattleActionPart<ActionOpen, Constants::BattleActionNames::OPEN_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
