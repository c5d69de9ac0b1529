/*
 * Reads an easing, an angle in degrees and a duration, then starts a rotation tween on each
 * scenery node found for the tags.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/SceneryNodes.h"
#include "engine/tween/ObjectTweens.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Turns scenery by an angle, or to one, always on the shorter way.
class ActionRotate final : public ActionKind<ActionRotate, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        ease_ = ReadEase(row);
        rotation_ = Engine::RotationFromDegrees(row.Float());
        duration_ = row.Float();
    }

    void Execute(FightController& fight) override {
        ForEachSceneryNode(fight.LevelController(), Tags(), [this](Node& node) {
            // With On() the angle is added to the node's rotation at this moment: 90 turns a node
            // at 30 degrees to 120. Without it the same node ends at 90.
            const Engine::Quat end = On() ? rotation_ * node.Object().LocalRotation() : rotation_;
            Engine::RotateLocalTo(node.Object(), end, duration_).SetEase(ease_);
        });
    }

private:
    Engine::Ease ease_{};
    Engine::Quat rotation_{};
    float duration_ = 0;
};

const BattleActionPart<ActionRotate, Constants::BattleActionNames::ROTATE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
