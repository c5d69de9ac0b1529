/*
 * Starts a tween for each tagged scenery node and its shadow, with the value, duration and easing
 * from the row. The tweens run on after Execute returns.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/SceneryNodes.h"
#include "engine/tween/ObjectTweens.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Moves scenery by a distance, or to a position. Distances of several actions add up.
class ActionMove final : public ActionKind<ActionMove, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        ease_ = ReadEase(row);
        moveValue_ = row.Vector2();
        duration_ = row.Float();
    }

    void Execute(FightController& fight) override {
        ForEachSceneryNode(fight.LevelController(), Tags(), [this](Node& node) {
            // On() decides how the value is meant. For a node at x = 100, a value of 50 leads to
            // 150 if it is set, and to 50 if not.
            const auto move = On() ? Engine::MoveLocalBy : Engine::MoveLocalTo;
            move(node.Object(), Engine::Vec3(moveValue_, 0), duration_).SetEase(ease_);
        });
    }

private:
    Engine::Ease ease_{};
    Engine::Vec2 moveValue_{0, 0};
    float duration_ = 0;
};

const BattleActionPart<ActionMove, Constants::BattleActionNames::MOVE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
