/*
 * Works out in each late update which places need an arrow, and reuses the arrows of earlier
 * frames. The shown counters go back to zero, PointAt takes the next arrow for each place that is
 * out of sight, and HideRest hides those left over. The reset and the hiding also run when there
 * is nothing to point at, which is how the arrows disappear in a cutscene or after the battle.
 */
#include "battle/hud/field/EdgePointersController.h"

#include <algorithm>

#include "battle/hub/FightController.h"
#include "battle/hud/field/FieldIndicators.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/units/UnitsController.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "levels/scene/LevelController.h"

namespace Qarn {

using Engine::Vec2;

ENGINE_COMPONENT(EdgePointersController);

void EdgePointersController::OnLateUpdate(float) {
    const FightController& fight = *FightController::Instance();
    wavePointers_.shown = defendPointers_.shown = hazardIndicators_.shown = 0;
    if (fight.BattleInitialized() && !fight.BattleEnded() && !fight.CutSceneController().IsPlayingCutscene()) {
        const BattleOverlay& overlay = fight.BattleOverlay();
        for (const Vec2& point : fight.FieldIndicators().WavePoints()) PointAt(wavePointers_, overlay, point);
        if (!fight.BattleStarted()) {
            constexpr Vec2 Shield{0, 60};  // its middle, above the point
            for (const Vec2& point : fight.FieldIndicators().DefendedPoints()) {
                PointAt(defendPointers_, overlay, point + Shield);
            }
        }
        FindHazards(fight);
        for (const Hazard& hazard : hazards_) PointAt(hazardIndicators_, overlay, hazard.position);
    }
    HideRest(wavePointers_);
    HideRest(defendPointers_);
    HideRest(hazardIndicators_);
}

// Returns the node where the enemies of a path have to be stopped. That is its end, unless a place on it has to be
// defended. Of several, it is the one that the level names last.
static std::int32_t TargetOf(const Pathway& path, const std::vector<std::int32_t>& defendedNodes) {
    // The path needs at least one node. If it ends at node 9 and passes 4 and 6, the defended
    // nodes 6, 4 give 4, while without any defended node on the path the result is 9.
    std::int32_t target = path.PathNodes().back().index;
    for (const std::int32_t node : defendedNodes) {
        if (std::ranges::count(path.PathNodes(), node, &PathNode::index) > 0) target = node;
    }
    return target;
}

// Rebuilds the list from nothing. An enemy gets in if it is alive, on a path that doesn't loop,
// inside the field, out of the player's sight, and if the very next node on its path is its
// target.
void EdgePointersController::FindHazards(const FightController& fight) {
    hazards_.clear();
    for (const UnitModel* enemy : fight.UnitsController().Enemies()) {
        if (!enemy->Path() || enemy->Path()->Loops() || enemy->Dead()) continue;
        const Vec2& point = enemy->LevelPosition();
        if (point != glm::clamp(point, Vec2(0), fight.LevelController().battlefield)) continue;  // it has got through
        const std::vector<PathNode>& nodes = enemy->Path()->PathNodes();
        const std::int32_t next = enemy->NextNodeIndex();
        // An enemy past its last node has no next one to look up.
        if (next >= std::ssize(nodes)) continue;
        const std::int32_t node = nodes[next].index;
        const std::vector<std::int32_t>& defended = fight.FieldIndicators().DefendedNodes();
        // A cheap test before the search in TargetOf, which returns either the last node or a
        // defended one. A node that is neither can't match.
        const bool canBeTarget = next + 1 == std::ssize(nodes) || std::ranges::count(defended, node) > 0;
        if (!canBeTarget || node != TargetOf(*enemy->Path(), defended)) continue;
        if (!fight.BattleOverlay().CheckPointOnUIAndReturnPoint(point)) continue;  // the player sees it
        const auto same = std::ranges::find(hazards_, node, &Hazard::node);
        if (same == hazards_.end()) {
            hazards_.push_back({node, point});
        } else {
            // Enemies bound for the same node share an entry, and the later one in the list of
            // enemies sets the position. If two unseen enemies are about to reach node 7, a single
            // arrow points at the second.
            same->position = point;
        }
    }
}

void EdgePointersController::PointAt(Pointers& pointers, const BattleOverlay& overlay, const Vec2& levelPoint) {
    const auto mark = overlay.CheckPointOnUIAndReturnPoint(levelPoint);
    if (!mark) return;
    // Arrows are created when those at hand are used up. With two made and two shown, a third
    // place creates the third arrow, which later frames take again.
    if (pointers.shown == pointers.pointers.size()) {
        pointers.pointers.push_back(&Instantiate(pointers.prefab, &Object()));
    }
    pointers.pointers[pointers.shown++]->Show(*mark);
}

void EdgePointersController::HideRest(Pointers& pointers) {
    // The arrows in use fill the front of the list, so shown is also the index of the first one to
    // hide.
    for (std::size_t i = pointers.shown; i < pointers.pointers.size(); ++i) pointers.pointers[i]->Hide();
}

void EdgePointersController::Fields(Engine::FieldReader& f) {
    f("wavePointerPrefab", wavePointers_.prefab)("defendPointerPrefab", defendPointers_.prefab);
    f("hazardIndicatorPrefab", hazardIndicators_.prefab);
}

}  // namespace Qarn
