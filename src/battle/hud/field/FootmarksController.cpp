/*
 * Turns the paths of a wave into trails of pooled footprints. ShowPaths collects the directed
 * segments of all paths, then AddTrail walks along the curves of each path and sets footprints at
 * even distances, with a delay that grows from one to the next.
 */
#include "battle/hud/field/FootmarksController.h"

#include "levels/geometry/Pathway.h"

namespace Qarn {

using Engine::Vec2;

FootmarksController::FootmarksController(FightController& fight)
    : IndicatorsController(
          fight, [](const BattlePrefabContainer& prefabs) -> const auto& { return prefabs.FootmarkPrefab(); }) {}

void FootmarksController::ShowPaths(std::span<const Pathway* const> paths) {
    Segments all, drawn;
    for (const Pathway* path : paths) {
        const std::vector<PathNode>& nodes = path->PathNodes();
        for (std::size_t i = 1; i < nodes.size(); ++i) all.emplace(nodes[i - 1].index, nodes[i].index);
    }
    // Needs a second pass, because a trail must know whether any path, even a later one, uses its
    // segment the other way round.
    for (const Pathway* path : paths) AddTrail(*path, all, drawn);
}

void FootmarksController::AddTrail(const Pathway& path, const Segments& all, Segments& drawn) {
    const std::vector<PathNode>& nodes = path.PathNodes();
    bool isLeft = false;
    float delay = 0;
    float distance = 0;  // from the start of the segment to the next footprint
    for (std::size_t i = 1; i < nodes.size(); ++i) {
        const BezierConfig& curve = nodes[i - 1].bezierConfig;
        const float length = curve.BezierLen(10);
        // A length of 0 would make the division for `t` fail. A skipped segment leaves foot, delay
        // and distance as they were.
        if (length == 0 || !drawn.emplace(nodes[i - 1].index, nodes[i].index).second) continue;
        const float displacement = all.contains({nodes[i].index, nodes[i - 1].index}) ? REVERSE_DISPLACEMENT : 0;
        // The rest carries over, so steps stay even across nodes: with a length of 100 the last
        // footprint is at 96 and 20 remains, which makes 4 + 20 = 24.
        for (; distance < length; distance += STEP_LENGTH) {
            const float t = distance / length;
            const Vec2 tangent = curve.BezierTan(t), right(tangent.y, -tangent.x);
            Footmark& footmark = AddIndicator();
            // Feet are 8 to either side of the line. With the displacement of 24 they are 16 and
            // 32 to its right.
            footmark.Init(curve.BezierEval(t) + right * (displacement + (isLeft ? -STEP_WIDTH : STEP_WIDTH)),
                          curve.BezierAng(t), isLeft);
            footmark.FadeInAnimation(fight_.Level().PathFootmark(), delay).SetTarget(fight_);
            isLeft = !isLeft;
            delay += ANIMATION_INTERVAL;
        }
        distance -= length;
    }
}

}  // namespace Qarn
