/*
 * Sends tagged scenery through one random point for each marker tag. Execute goes through static
 * items, Scml items and shadows in turn, each time with a new generator of the same seed. Move
 * draws the points of a node and starts a straight tween or, for several points, the sequence that
 * MoveOnCurve builds from cubic pieces.
 */
#include <algorithm>
#include <vector>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/SceneryNodes.h"
#include "engine/base/Numbers.h"
#include "engine/tween/ObjectTweens.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::Tween, Engine::Vec2;

namespace {

// Gives a vector of length 1, or zero if the way is too short to divide by its length. With zero,
// a control point falls on the end of its piece.
Vec2 Direction(const Vec2& way) {
    const float length = glm::length(way);
    return length > 0.00001f ? way / length : Vec2(0);
}

// Moves scenery on a curve through random points of markers.
class ActionBezier final : public ActionKind<ActionBezier, ActionOnTags> {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        ease_ = ReadEase(row);
        duration_ = row.Float();
        markers_ = row.Tags();
    }

    void Execute(FightController& fight) override {
        // Each list draws the same random points, and so does each such action of the same step. A thing and its shadow
        // stay together if they come at the same place in their lists.
        const std::int32_t seed = fight.Seed() ^ Engine::ToInt(fight.BattleTimer().BattleTime() * 1000);
        // Each call makes a new visitor with its own generator. It has to be mutable, as the draws
        // for one node advance the generator for the next.
        const auto mover = [&] {
            return [&, random = Engine::Random(seed)](Node& node) mutable {
                // Nodes that don't match draw nothing, so they don't shift the points of those
                // after them.
                if (node.tag != 0 && Tags().Contains(node.tag)) Move(fight, node, random);
            };
        };
        fight.LevelController().IterateStaticItemsUsing(mover());
        fight.LevelController().IterateScmlItemsUsing(mover());
        fight.LevelController().IterateShadowsUsing(mover());
    }

private:
    void Move(const FightController& fight, Node& node, Engine::Random& random) const {
        std::vector<Vec2> points{node.Position()};
        for (const std::int32_t tag : markers_) {
            const LevelItemMarker* marker = fight.Level().GetRandomMarkerWithTags({tag}, random);
            // A tag without a marker still adds a point, (0, 0), so there is one point more than
            // there are tags.
            points.push_back(marker ? marker->GetRandomPosition(random) : Vec2(0));
        }
        if (points.size() == 1) return;
        // One tag makes a straight line. MoveOnCurve therefore gets at least three points.
        Tween movement = points.size() == 2
                             ? Engine::MoveLocalTo(node.Object(), {points[1], 0}, duration_).SetEase(ease_)
                             : MoveOnCurve(node, points);
        if (!On()) return;
        // While the node moves, its sorting order is worked out again from its new y. The layer is
        // copied when the movement begins.
        movement.OnStep({&node, [&node, layer = fight.LevelController().unitZ] {
                             node.SetSortingOrder(Geometrics::CalcZ(layer, node.Position().y));
                         }});
    }

    // At each point the curve is parallel to the line between its neighbours.
    Tween MoveOnCurve(Node& node, const std::vector<Vec2>& points) const {
        // The time is shared out by the straight distances between the points. For (0, 0), (30, 0)
        // and (30, 60) they are 30 and 60 of 90, so with a duration of 3 the pieces take 1 and 2,
        // and their handles are 10 and 20 long.
        const std::size_t last = points.size() - 1;
        float length = 0;
        for (std::size_t i = 0; i < last; ++i) length += glm::distance(points[i], points[i + 1]);
        Engine::Sequence movement;
        for (std::size_t i = 0; i < last; ++i) {
            const Vec2 &start = points[i], &end = points[i + 1];
            const float distance = glm::distance(start, end), handle = distance / 3;
            // The first point has no predecessor and the last no successor, so the index stops at
            // the point itself. There the handle aims straight at the other end of the piece.
            const Vec2 startControl = start + handle * Direction(end - points[i > 0 ? i - 1 : 0]);
            const Vec2 endControl = end + handle * Direction(start - points[std::min(i + 2, last)]);
            // If all points coincide, the length is 0, and the check avoids 0 / 0.
            const float share = length > 0 ? distance / length : 0;
            // The easing applies to each piece, not to the whole way.
            movement.Append(TweenUtils::DoLocalDeltaMoveBezierCubic2D(node.Object(), start, startControl, endControl,
                                                                      end, share * duration_)
                                .SetEase(ease_));
        }
        return movement;
    }

    Engine::Ease ease_{};
    float duration_ = 0;
    Engine::OrderedSet<std::int32_t> markers_;
};

const BattleActionPart<ActionBezier, Constants::BattleActionNames::BEZIER_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
