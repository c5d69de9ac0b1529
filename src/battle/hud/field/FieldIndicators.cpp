/*
 * Decides where the marks of the next wave and the shields go, and when they appear. A prepared
 * wave is shown unless the indicators are hidden, and its start removes the marks and slams the
 * shields. The wave's points are rebuilt each time it is shown, while the defended nodes and
 * points are kept until ResetBattle, so that a node gets its shield once.
 */
#include "battle/hud/field/FieldIndicators.h"

#include <algorithm>
#include <limits>

#include "battle/hub/FightController.h"
#include "combat/BattleEvents.h"
#include "combat/BattleNumbers.h"
#include "levels/BattleWaveData.h"
#include "shell/GlobalNotifier.h"
#include "shell/utils/MathUtils.h"

namespace Qarn {

using Engine::Vec2;

namespace {

// Enemies come from beyond the edge of the field, where nobody would see an indicator. On narrow screens the bar with
// the lives covers the upper edge.
Vec2 MoveIntoField(const Vec2& point, const LevelData& level) {
    constexpr float Margin = 44, UpperMargin = 112;
    // The size of the field is divided by the scale to get level units, in which the margins are
    // given. For a field of 1000 by 600 and a scale of 2, x stays within 44 and 456, and y within
    // 44 and 188.
    return glm::clamp(point, Vec2(Margin), Constants::UnscaledBattlefield / level.Scale() - Vec2(Margin, UpperMargin));
}

// Returns the paths on which the wave's enemies walk across the field, each once.
std::vector<const Pathway*> PathsOf(const BattleWaveData& wave) {
    std::vector<const Pathway*> paths;
    for (const SpawnUnitData& spawn : wave.spawns) {
        const bool isShown = spawn.allegiance == Allegiance::ENEMY && spawn.path && !spawn.path->Loops();
        // Paths are compared by address. Ten enemies on the same path give one entry, placed where
        // the first of them was found.
        if (isShown && !std::ranges::count(paths, spawn.path)) paths.push_back(spawn.path);
    }
    return paths;
}

}  // namespace

FieldIndicators::FieldIndicators(FightController& fight)
    : fight_(fight),
      waveIndicators_(fight),
      footmarks_(fight),
      defendAreaIndicators_(fight),
      evtSlot_(GlobalNotifier::Instance()) {
    // The fight listens, because it ends before this object is deleted, when the next battle may already begin.
    evtSlot_.SubscribeOn(WavePreparedEvent::Name, {&fight, [this](const auto&) { HandleWavePrepared(); }});
    evtSlot_.SubscribeOn(WaveStartedEvent::Name, {&fight, [this](const auto&) { HandleWaveStarted(); }});
}

void FieldIndicators::HandleWavePrepared() {
    // Remembered even while hidden, so that SetHidden(false) can still show this wave.
    isWavePrepared_ = true;
    if (!isHidden_) ShowNextWave();
}

void FieldIndicators::HandleWaveStarted() {
    // Without this, SetHidden(false) during the running wave would bring its marks back.
    isWavePrepared_ = false;
    HideNextWave();
}

void FieldIndicators::SetHidden(bool hidden) {
    if (isHidden_ == hidden) return;
    isHidden_ = hidden;
    // With no prepared wave there is nothing to change on the field. The stored flag takes effect
    // when the next one is prepared.
    if (!isWavePrepared_) return;
    hidden ? HideNextWave() : ShowNextWave();
}

void FieldIndicators::ShowNextWave() {
    ShowWaveIndicators(fight_.WaveController().CurrentWave());
    ShowDefendIndicators();
}

void FieldIndicators::HideNextWave() {
    wavePoints_.clear();
    waveIndicators_.RemoveIndicators(true);
    footmarks_.RemoveIndicators(true);
    defendAreaIndicators_.SlamIndicators();
}

void FieldIndicators::ShowWaveIndicators(const BattleWaveData& wave) {
    wavePoints_.clear();
    waveIndicators_.RemoveIndicators(false);
    footmarks_.RemoveIndicators(false);

    const LevelData& level = fight_.Level();
    const auto& arenaIndicators = level.ArenaWaveIndicators();
    // The arena's own nodes replace those of the wave, but an empty list falls back to the wave's.
    const bool hasArenaIndicators = level.IsArena() && arenaIndicators && !arenaIndicators->empty();
    const std::vector<std::int32_t>& nodes = hasArenaIndicators ? *arenaIndicators : wave.indicators;
    const std::vector<const Pathway*> paths = PathsOf(wave);

    // Each path has its indicator at the nearest of the nodes, and several paths can share one.
    for (const Pathway* path : paths) {
        // The start of the path is used if none of the nodes exists in the graph.
        Vec2 point = path->PathNodes().front().point;
        Pathway::Distance distance{.distance = std::numeric_limits<float>::max()};
        for (const std::int32_t index : nodes) {
            const GraphNode* node = level.Graph().GetGraphNode(index);
            if (!node) continue;
            const Pathway::Distance other = path->GetDistance(node->point);
            // At equal distances the node listed first stays: of nodes at 30, 12 and 12, the
            // second is taken.
            if (other.distance >= distance.distance) continue;
            point = node->point;
            distance = other;
        }
        point = MoveIntoField(point, level);
        // Compared after the move into the field, because different points beyond the edge can end
        // up at the same place. The first path to get there sets the angle of the shared
        // indicator.
        if (std::ranges::count(wavePoints_, point)) continue;
        wavePoints_.push_back(point);
        waveIndicators_.AddIndicatorAt(point, MathUtils::GetAngleBetween(path->PathNodes()[distance.index].uv, {0, 0}));
    }
    footmarks_.ShowPaths(paths);
}

void FieldIndicators::ShowDefendIndicators() {
    const LevelData& level = fight_.Level();
    // Here an empty list counts as well: the arena then marks nothing, and the waves aren't asked.
    if (level.IsArena() && level.ArenaDefendIndicators()) {
        return ShowDefendIndicatorsFor(*level.ArenaDefendIndicators());
    }
    // Goes through all waves and not just the coming one, so the first call already marks every
    // area. Later calls find the nodes in defendedNodes_ and add nothing.
    for (const BattleWaveData& wave : level.Waves()) ShowDefendIndicatorsFor(wave.defendAreas);
}

void FieldIndicators::ShowDefendIndicatorsFor(const std::vector<std::int32_t>& nodes) {
    const LevelData& level = fight_.Level();
    for (const std::int32_t index : nodes) {
        const GraphNode* node = level.Graph().GetGraphNode(index);
        if (!node || std::ranges::count(defendedNodes_, index) > 0) continue;
        // Both lists grow together, so an entry in one belongs to the entry at the same index in
        // the other.
        defendedNodes_.push_back(index);
        defendedPoints_.push_back(MoveIntoField(node->point, level));
        defendAreaIndicators_.AddIndicatorAt(defendedPoints_.back());
    }
}

void FieldIndicators::ResetBattle() {
    wavePoints_.clear();
    defendedPoints_.clear();
    defendedNodes_.clear();
    // Set directly, because SetHidden(false) could show the old wave again while it is still
    // marked as prepared.
    isWavePrepared_ = isHidden_ = false;
    waveIndicators_.ResetBattle();
    footmarks_.ResetBattle();
    defendAreaIndicators_.ResetBattle();
}

}  // namespace Qarn
