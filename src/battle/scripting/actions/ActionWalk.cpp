#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Vec2;

namespace {

// Sends units to markers, on a path or straight.
class ActionWalk final : public ActionKind<ActionWalk, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        destination_ = row.Int();
        pathKey_ = row.Text();
        if (pathKey_ == "(null)") pathKey_.clear();
        remain_ = row.Int() != 0;
    }

    void Execute(FightController& fight) override {
        Engine::Random& random = fight.Random();
        const auto units = AllOrOne(fight.UnitsController().GetUnitsWithTags(Tags()), On(), random);
        if (units.empty()) return Logging::LogErrorFormat("Action Walk: No tagged units found");
        const Pathway* path = pathKey_.empty() ? nullptr : fight.Level().GetPathway(pathKey_);
        if (!path && destination_ == 0) return Logging::LogErrorFormat("Action Walk: No dst and illegal path");

        Vec2 target{0, 0};
        std::vector<const LevelItemMarker*> markers;
        if (destination_ != 0) {
            markers = fight.Level().GetMarkersWithTags({destination_});
        } else if (path->PathNodes().empty()) {
            return Logging::LogErrorFormat("Action Walk: Nodeless Path");
        } else {
            target = path->PathNodes().back().point;
        }
        // The units spread over the markers.
        std::size_t next = markers.empty() ? 0 : random.Next(static_cast<std::int32_t>(markers.size()));
        for (UnitModel* unit : units) {
            if (!markers.empty()) target = markers[next++ % markers.size()]->GetRandomPosition(random);
            unit->remain = remain_;
            unit->SetPathAndDefendPos(path, target);
        }
    }

private:
    std::int32_t destination_ = 0;  // tag of the markers; 0 for the end of the path
    std::string pathKey_;           // empty for none
    bool remain_ = false;           // the units stay on the field at the end of the path
};

const BattleActionPart<ActionWalk, Constants::BattleActionNames::WALK_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
