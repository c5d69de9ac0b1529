#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/ModifiedHook.h"

namespace Qarn {

inline bool IsSameMonth(Engine::DateTime a, Engine::DateTime b) {
    return a.Year() == b.Year() && a.Month() == b.Month();
}

// What the player has claimed in a month.
struct AttendanceMonth final : JsonRecord {
    std::int32_t catchUpCount = 0, attendanceCount = 0;
    Engine::DateTime lastAttendanceDate;

    void Fields(JsonFields& f) override;
};

// The rewards that the player has claimed this month, one a day, and the missed ones that the player has bought.
class AttendanceRewardsProgress final : public JsonRecord {
public:
    explicit AttendanceRewardsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    std::int32_t CurrentMonthCatchUpCount() const { return month_.catchUpCount; }
    void SetCurrentMonthCatchUpCount(std::int32_t count) { Set(month_.catchUpCount, count); }
    std::int32_t CurrentMonthAttendanceCount() const { return month_.attendanceCount; }
    void SetCurrentMonthAttendanceCount(std::int32_t count) { Set(month_.attendanceCount, count); }
    // The server's time when the player last claimed a reward.
    Engine::DateTime LastAttendanceDate() const { return month_.lastAttendanceDate; }
    void SetLastAttendanceDate(Engine::DateTime date) { Set(month_.lastAttendanceDate, date); }
    // Begins the month of this date. If the player has claimed something in it before, because the clock was wrong in
    // between or then, the month goes on from there.
    void ChangeMonth(Engine::DateTime now);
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
    AttendanceMonth month_;
    std::vector<AttendanceMonth> otherMonths_;
    bool catchUpInfoPopupShown_ = false;
};

}  // namespace Qarn
