/*
 * Reads a flag, an easing, a scale pair and a duration, then starts a scale tween on each scenery
 * node found for the tags. Depth keeps its scale.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/SceneryNodes.h"
#include "engine/tween/ObjectTweens.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Changes the size of scenery by a value, or to one.
class ActionScale final : public ActionKind<ActionScale, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        isolated_ = row.Int() != 0;
        ease_ = ReadEase(row);
        scaleValue_ = row.Vector2();
        duration_ = row.Float();
    }

    void Execute(FightController& fight) override {
        ForEachSceneryNode(fight.LevelController(), Tags(), [this](Node& node) {
            const Engine::Vec3& scale = node.Object().LocalScale();
            // The value is added, not multiplied: a node at (1, 2) with a value of (0.5, 0) gets
            // an end of (1.5, 2).
            Engine::Vec2 end = On() ? Engine::Vec2(scale) + scaleValue_ : scaleValue_;
            // Here x decides for both sides, so that (1.5, 2) becomes (1.5, 1.5) and the y value
            // of the row has no effect.
            if (!isolated_) end.y = end.x;
            Engine::ScaleTo(node.Object(), Engine::Vec3(end, scale.z), duration_).SetEase(ease_);
        });
    }

private:
    bool isolated_ = false;  // height and width change independently
    Engine::Ease ease_{};
    Engine::Vec2 scaleValue_{0, 0};
    float duration_ = 0;
};

const BattleActionPart<ActionScale, Constants::BattleActionNames::SCALE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
