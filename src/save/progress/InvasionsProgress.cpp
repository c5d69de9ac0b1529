/*
 * Keeps the player's progress in invasions, nested by invasion and then by grade, each level
 * handing its modified hook to the next. A generation number tells one run of an invasion from
 * another, so a record from an earlier run stays stored but isn't returned as current. Inserting
 * replaces the old record, and ClearInactiveInvasions drops the leftovers.
 */
#include "save/progress/InvasionsProgress.h"

#include <vector>

#include "config/LibInvasionsData.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "map/InvasionManager.h"
#include "shell/GameManager.h"

namespace Qarn {

void InvasionGradeProgress::Fields(JsonFields& f) {
    f("IsRewardPerfect", isRewardPerfect_)("WorldProgress", worldProgress);
}

void InvasionGradeProgress::SetRewardClaimed(bool claimed) {
    isRewardPerfect_ = claimed;
    modified_();
}

void InvasionProgress::Fields(JsonFields& f) {
    f("Generation", generation_);
    f("GradeProgresses", grades_, [this] { return InvasionGradeProgress(modified_); });
}

// Replaces the whole record of the grade, including its world progress and claimed mark. Pointers
// to the earlier record mustn't be used afterwards.
InvasionGradeProgress& InvasionProgress::InsertGradeProgress(InvasionGradeId grade) {
    InvasionGradeProgress& progress = grades_.Set(grade, InvasionGradeProgress(modified_));
    modified_();
    return progress;
}

void InvasionsProgress::Fields(JsonFields& f) {
    f("InvasionProgresses", invasions_, [this] { return InvasionProgress(modified_); });
    f.EnumOr("LatestSeenInvasion", latestSeenInvasion, InvasionId::Slime);
    f("LatestSeenInvasionGeneration", latestSeenInvasionGeneration);
}

InvasionProgress* InvasionsProgress::GetInvasionProgress(const GameConfigs::LibInvasion& invasion) {
    InvasionProgress* progress = invasions_.Find(invasion.id);
    const std::int32_t current = GameManager::Instance()->InvasionManager()->GetCurrentGeneration();
    // A record of generation 3 is hidden while generation 4 runs, which makes the caller begin
    // anew.
    return progress && progress->Generation() == current ? progress : nullptr;
}

InvasionProgress& InvasionsProgress::InsertInvasionProgress(InvasionId id, std::int32_t generation) {
    InvasionProgress& progress = invasions_.Set(id, InvasionProgress(modified_, generation));
    modified_();
    return progress;
}

void InvasionsProgress::RemoveInvasionProgress(InvasionId id) {
    // The removal happens inside the argument of the assertion, so this line is more than a check
    // and can't be dropped.
    Brimwick::Logging::AssertFormat(invasions_.Remove(id), "Failed to remove invasion progress for invasion id {0}.",
                                    Engine::Enum::Describe(id));
    modified_();
}

void InvasionsProgress::ClearInactiveInvasions() {
    // The ids are gathered first, because removing entries within the loop would disturb the
    // iteration over the map.
    std::vector<InvasionId> inactive;
    for (const auto& [id, progress] : invasions_) {
        // Both id and generation must match to be kept. If no invasion has been seen yet, the
        // comparison differs for each id and all are removed.
        if (latestSeenInvasion != id || progress.Generation() != latestSeenInvasionGeneration) inactive.push_back(id);
    }
    for (const InvasionId id : inactive) RemoveInvasionProgress(id);
}

}  // namespace Qarn
