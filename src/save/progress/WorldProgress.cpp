/*
 * Keeps what the player has done at the nodes of a world map, and which milestones are completed.
 * Nodes are added on first use and share the map's hook, so a change at a node is reported like
 * one of the map itself. Totals are counted from the nodes on each call, so there is no stored sum
 * to keep in step.
 */
#include "save/progress/WorldProgress.h"

#include <algorithm>

#include "data/json/JsonFields.h"
#include "map/MapEvents.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

void MapNodeProgress::Fields(JsonFields& f) {
    f.OmitEmpty("IsShown", isShown_).OmitEmpty("IsNew", isNew_).OmitEmpty("IsPassed", isPassed_);
    f.OmitEmpty("WonCount", wonCount_).OmitEmpty("LostCount", lostCount_).OmitEmpty("PlayCount", playCount_);
    f.OmitEmpty("Stars", starsEarned_).OmitEmpty("ReducedEnemyStrength", reducedEnemyStrengthUntil_);
}

void MapNodeProgress::SetIsPassed(bool isPassed, bool setDirtyFlag) {
    // Setting the same value again reports no change.
    if (isPassed == isPassed_) return;
    isPassed_ = isPassed;
    if (setDirtyFlag) modified_();
}

void MapNodeProgress::SetStarsEarned(std::int32_t stars) {
    starsEarned_ = stars;
    modified_();
}

void MapNodeProgress::Increment(std::int32_t& count) {
    ++count;
    modified_();
}

bool MapNodeProgress::IsEnemyReducedStrength() const {
    // An unset date means that the enemies were never weakened.
    return reducedEnemyStrengthUntil_.IsSet() && Now() < reducedEnemyStrengthUntil_;
}

void WorldProgress::Fields(JsonFields& f) {
    f("Mapnodes", nodes_, [this] { return MapNodeProgress(modified_); })("Milestones", completedMilestones_);
}

MapNodeProgress& WorldProgress::GetOrCreateMapNodeProgress(std::int32_t tag) {
    MapNodeProgress* node = nodes_.Find(tag);
    return node ? *node : nodes_.Add(tag, MapNodeProgress(modified_));
}

bool WorldProgress::CheckMapNodeWon(std::int32_t tag) const {
    const MapNodeProgress* node = nodes_.Find(tag);
    return node && node->IsPassed();
}

std::int32_t WorldProgress::GetTotalStar() const {
    std::int32_t stars = 0;
    for (const auto& [tag, node] : nodes_) stars += node.StarsEarned();
    return stars;
}

std::int32_t WorldProgress::GetNumberWonLevels() const {
    // This counts nodes, not battles: three wins at one node add 1. It goes by wins and not by
    // IsPassed, which is set separately.
    return static_cast<std::int32_t>(
        std::ranges::count_if(nodes_, [](const auto& entry) { return entry.second.WonCount() > 0; }));
}

void WorldProgress::AddCompletedMilestone(std::int32_t tag) {
    completedMilestones_.Add(tag);
    modified_();
    // Comes last, so that listeners already find the milestone completed.
    GlobalNotifier::Instance().TriggerAndReport(WorldMilestoneCompletedEvent());
}

}  // namespace Qarn
