/*
 * Keeps the player's raid progress as a tree: raids by id, their grades by key, and a world map
 * with stars for each grade. A raid's entry counts only while its stored generation equals the one
 * that the raid's scheduler gives for the server's time, and an older entry stays until it is
 * removed or replaced. The checks for completed and perfected raids both begin with that
 * comparison.
 */
#include "save/progress/RaidsProgress.h"

#include <algorithm>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

bool IsOpen(const GameConfigs::LibRaidGrade& grade) {
    return AvatarLevel() >= Configuration().RaidsData().GetRequiredAvatarLevel(grade);
}

}  // namespace

void RaidGradeProgress::Fields(JsonFields& f) {
    f("IsRewardClaimed", isRewardClaimed_)("WorldProgress", worldProgress)("ResetCount", resetCount_);
}

void RaidGradeProgress::SetRewardClaimed(bool claimed) {
    isRewardClaimed_ = claimed;
    modified_();
}

void RaidGradeProgress::SetResetCount(std::int32_t count) {
    resetCount_ = count;
    modified_();
}

void RaidProgress::Fields(JsonFields& f) {
    f("Generation", generation_);
    // Loaded grades are built by this function, because each needs the hook that reports its
    // changes.
    f("GradeProgresses", grades_, [this] { return RaidGradeProgress(modified_); });
}

RaidGradeProgress& RaidProgress::InsertGradeProgress(RaidGradeKey grade) {
    // The new entry has no stars, no claimed reward and a reset count of 0. A caller who wants to
    // go on counting resets must read the old count first.
    RaidGradeProgress& progress = grades_.Set(grade, RaidGradeProgress(modified_));
    modified_();
    return progress;
}

bool RaidProgress::HasIncompleteGrades() const {
    return std::ranges::any_of(grades_, [](const auto& entry) {
        return !entry.second.IsRewardClaimed() && entry.second.worldProgress.GetTotalStar() > 0;
    });
}

void RaidsProgress::Fields(JsonFields& f) {
    f("RaidProgresses", raids_, [this] { return RaidProgress(modified_); });
}

RaidProgress* RaidsProgress::GetCurrentRaidProgress(const LibRaid& raid) {
    RaidProgress* progress = raids_.Find(raid.id);
    const bool isCurrent = progress && progress->Generation() == raid.scheduler.GetCurrentGeneration(ServerTime());
    return isCurrent ? progress : nullptr;
}

RaidProgress& RaidsProgress::InsertRaidProgress(const std::string& raidId, std::int32_t generation) {
    RaidProgress& progress = raids_.Set(raidId, RaidProgress(modified_, generation));
    modified_();
    return progress;
}

void RaidsProgress::RemoveRaidProgress(const std::string& raidId) {
    // The removal happens inside the assertion's argument, so this line can't be dropped as a mere
    // check.
    Brimwick::Logging::AssertFormat(raids_.Remove(raidId), "Failed to remove raid progress for raid id {0}.", raidId);
    modified_();
}

void RaidsProgress::TryRemoveRaidProgress(const LibRaid& raid, const RaidProgress& progress) {
    const GameConfigs::NetworkTime now = ServerTime();
    // Without a server time nothing is removed. The progress passed in may be the very entry that
    // goes, so it mustn't be used after this call.
    if (now && raid.scheduler.GetCurrentGeneration(now) != progress.Generation()) RemoveRaidProgress(raid.id);
}

std::vector<std::string> RaidsProgress::GetIncompleteRaidKeys() const {
    std::vector<std::string> ids;
    for (const auto& [id, progress] : raids_) {
        if (progress.HasIncompleteGrades()) ids.push_back(id);
    }
    return ids;
}

bool RaidsProgress::IsRaidCompleted(const LibRaid& raid) {
    const RaidProgress* progress = GetCurrentRaidProgress(raid);
    if (!progress) return false;
    for (const auto& [key, grade] : raid.grades) {
        const RaidGradeProgress* played = progress->GetGradeProgress(key);
        // The first grade without progress decides, so the grades must be listed in the order in
        // which they open. With two rewards claimed and a third grade still closed, the raid is
        // completed; once the player's level opens that grade, it no longer is.
        if (!played) return !IsOpen(grade);  // grades are opened one after the other
        if (!played->IsRewardClaimed()) return false;
    }
    return true;
}

bool RaidsProgress::IsRaidPerfected(const LibRaid& raid) {
    const RaidProgress* progress = GetCurrentRaidProgress(raid);
    if (!progress) return false;
    return std::ranges::all_of(raid.grades, [&](const auto& entry) {
        const auto& [key, grade] = entry;
        if (!IsOpen(grade)) return true;
        const RaidGradeProgress* played = progress->GetGradeProgress(key);
        if (!played) return false;
        // Each reset moves the grade on to the map of a later generation. With generation 5, two
        // resets and a factor of 10, the stars are compared with those of the map for generation
        // 25.
        const std::int32_t generation =
            progress->Generation() + played->ResetCount() * Configuration().RaidsData().RaidGradeResetFactor();
        const auto& world = raid.GetWorldForGeneration(Configuration().RaidsData(), generation, grade.worldOffset);
        return played->worldProgress.GetTotalStar() >= WorldMapData::Get(world.worldFilePath).GetMaxStars();
    });
}

}  // namespace Qarn
