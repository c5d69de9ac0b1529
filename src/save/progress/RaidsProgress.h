#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "map/RaidIds.h"
#include "save/SavedMap.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

namespace GameConfigs {
struct LibRaid;
}

class RaidGradeProgress final : public JsonRecord {
public:
    explicit RaidGradeProgress(ModifiedHook modified) : worldProgress(modified), modified_(std::move(modified)) {}

    Qarn::WorldProgress worldProgress;

    // Whether the reward for completing the map is claimed.
    bool IsRewardClaimed() const { return isRewardClaimed_; }
    void SetRewardClaimed(bool claimed);
    // How often the player has begun the grade anew. Each time it has another map.
    std::int32_t ResetCount() const { return resetCount_; }
    void SetResetCount(std::int32_t count);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    bool isRewardClaimed_ = false;
    std::int32_t resetCount_ = 0;
};

class RaidProgress final : public JsonRecord {
public:
    explicit RaidProgress(ModifiedHook modified, std::int32_t generation = 0)
        : modified_(std::move(modified)), generation_(generation) {}

    std::int32_t Generation() const { return generation_; }
    // These return null if the player hasn't begun the grade.
    RaidGradeProgress* GetGradeProgress(RaidGradeKey grade) { return grades_.Find(grade); }
    const RaidGradeProgress* GetGradeProgress(RaidGradeKey grade) const { return grades_.Find(grade); }
    // Begins a grade anew.
    RaidGradeProgress& InsertGradeProgress(RaidGradeKey grade);
    // Whether the player has stars in a grade, but not its reward.
    bool HasIncompleteGrades() const;

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t generation_;
    SavedMap<RaidGradeKey, RaidGradeProgress> grades_;
};

// What the player has done in the raids. Each one begins anew when it comes again.
class RaidsProgress final : public JsonRecord {
    using LibRaid = GameConfigs::LibRaid;

public:
    explicit RaidsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Returns null if there is none. It may be from an earlier time.
    RaidProgress* GetRaidProgress(std::string_view raidId) { return raids_.Find(raidId); }
    // Returns null if the player hasn't begun the raid that runs now.
    RaidProgress* GetCurrentRaidProgress(const LibRaid& raid);
    RaidProgress& InsertRaidProgress(const std::string& raidId, std::int32_t generation);
    void RemoveRaidProgress(const std::string& raidId);
    // Removes the progress if its raid is over.
    void TryRemoveRaidProgress(const LibRaid& raid, const RaidProgress& progress);
    std::vector<std::string> GetIncompleteRaidKeys() const;
    // Whether the player has the rewards, or all stars, of all grades that are open.
    bool IsRaidCompleted(const LibRaid& raid);
    bool IsRaidPerfected(const LibRaid& raid);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, RaidProgress> raids_;
};

}  // namespace Qarn
