/*
 * Passes a row's flags and two tags on to the CutSceneController, which keeps the state of the
 * scene. The action itself only tells from its flags whether it ends a scene.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/CutSceneController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Begins or ends a scene that the player only watches.
class ActionCutScene final : public ActionKind<ActionCutScene> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        flags_ = row.Int();
        centerMarkerTag_ = row.Int();
        skipActionTag_ = row.Int();
    }

    // EXIT counts as an end even together with ON: 1 and 33 give false, while 0 and 65 give true.
    bool EndsCutScene() const override { return flags_ & CutSceneFlag::EXIT || !(flags_ & CutSceneFlag::ON); }

    void Execute(FightController& fight) override {
        fight.CutSceneController().CutSceneMode(centerMarkerTag_, skipActionTag_, flags_);
    }

private:
    std::int32_t flags_ = 0;  // of CutSceneFlag
    std::int32_t centerMarkerTag_ = 0;
    std::int32_t skipActionTag_ = 0;
};

const BattleActionPart<ActionCutScene, Constants::BattleActionNames::CUTSCENE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
