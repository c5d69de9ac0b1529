#pragma once

#include <cstdint>
#include <utility>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// The rewards that the player has claimed this month, one a day, and the missed ones that the player has bought.
class AttendanceRewardsProgress final : public JsonRecord {
public:
    explicit AttendanceRewardsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    std::int32_t CurrentMonthCatchUpCount() const { return currentMonthCatchUpCount_; }
    void SetCurrentMonthCatchUpCount(std::int32_t count) { Set(currentMonthCatchUpCount_, count); }
    std::int32_t CurrentMonthAttendanceCount() const { return currentMonthAttendanceCount_; }
    void SetCurrentMonthAttendanceCount(std::int32_t count) { Set(currentMonthAttendanceCount_, count); }
    // The server's time when the player last claimed a reward.
    Engine::DateTime LastAttendanceDate() const { return lastAttendanceDate_; }
    void SetLastAttendanceDate(Engine::DateTime date) { Set(lastAttendanceDate_, date); }
    // Whether the player has seen how to catch up on missed rewards.
    bool CatchUpInfoPopupShown() const { return catchUpInfoPopupShown_; }
    void SetCatchUpInfoPopupShown(bool isShown) { Set(catchUpInfoPopupShown_, isShown); }

    // Triggered before the record is saved, so that a new month can reset the counts.
    Engine::Event<> PreSave;

private:
    void Fields(JsonFields& f) override;
    template <class T>
    void Set(T& field, T value) {
        field = value;
        modified_();
    }

    ModifiedHook modified_;
    std::int32_t currentMonthCatchUpCount_ = 0;
    std::int32_t currentMonthAttendanceCount_ = 0;
    Engine::DateTime lastAttendanceDate_;
    bool catchUpInfoPopupShown_ = false;
};

}  // namespace Qarn
