#pragma once

#include <cstdint>
#include <optional>
#include <utility>

#include "data/json/JsonRecord.h"
#include "map/InvasionId.h"
#include "save/SavedMap.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

namespace GameConfigs {
struct LibInvasion;
}

class InvasionGradeProgress final : public JsonRecord {
public:
    explicit InvasionGradeProgress(ModifiedHook modified) : worldProgress(modified), modified_(std::move(modified)) {}

    Qarn::WorldProgress worldProgress;

    // Whether the reward for all stars is claimed.
    bool IsRewardClaimed() const { return isRewardPerfect_; }
    void SetRewardClaimed(bool claimed);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    bool isRewardPerfect_ = false;
};

class InvasionProgress final : public JsonRecord {
public:
    explicit InvasionProgress(ModifiedHook modified, std::int32_t generation = 0)
        : modified_(std::move(modified)), generation_(generation) {}

    std::int32_t Generation() const { return generation_; }
    // Returns null if the player hasn't begun the grade.
    InvasionGradeProgress* GetGradeProgress(InvasionGradeId grade) { return grades_.Find(grade); }
    // Begins a grade anew.
    InvasionGradeProgress& InsertGradeProgress(InvasionGradeId grade);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t generation_;
    SavedMap<InvasionGradeId, InvasionGradeProgress> grades_;
};

// What the player has done in the invasions. Each one begins anew when it comes again.
class InvasionsProgress final : public JsonRecord {
public:
    explicit InvasionsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // The invasion that the player has entered last.
    std::optional<InvasionId> latestSeenInvasion;
    std::int32_t latestSeenInvasionGeneration = 0;

    SavedMap<InvasionId, InvasionProgress>& GetAllInvasionProgresses() { return invasions_; }
    // Returns null if the player hasn't begun the invasion that runs now.
    InvasionProgress* GetInvasionProgress(const GameConfigs::LibInvasion& invasion);
    InvasionProgress& InsertInvasionProgress(InvasionId id, std::int32_t generation);
    void RemoveInvasionProgress(InvasionId id);
    // Removes all but the invasion that the player has entered last.
    void ClearInactiveInvasions();

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    SavedMap<InvasionId, InvasionProgress> invasions_;
};

}  // namespace Qarn
