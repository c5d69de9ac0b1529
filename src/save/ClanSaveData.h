#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/json/JsonRecord.h"
#include "save/ClanQuestSaveData.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// What the player has seen and given in the clan. Times are in seconds since 1970; those of messages, gifts and
// requests are in nanoseconds on the clan server's clock.
class ClanSaveData final : public JsonRecord {
public:
    explicit ClanSaveData(ModifiedHook modified) : modified_(modified), quests_(std::move(modified)) {}

    ClanQuestSaveData& GetClanQuestSaveData() { return quests_; }

    std::int32_t SeenMessagesCount() const { return seenMessagesCount_; }
    void SetSeenMessagesCount(std::int32_t count) { Set(seenMessagesCount_, count); }
    std::int64_t TimestampLastSeenMessage() const { return lastSeenMessage_; }  // -1 to begin anew
    void SetTimestampLastSeenMessage(std::int64_t time) { Set(lastSeenMessage_, time); }
    std::int64_t LatestGiftReceivedHandled() const { return latestGiftHandled_; }
    void SetLatestGiftReceivedHandled(std::int64_t time) { Set(latestGiftHandled_, time); }
    std::int64_t TimestampHasSeenFilledRequestsUpto() const { return seenRequests_; }
    void SetTimestampHasSeenFilledRequestsUpto(std::int64_t time) { Set(seenRequests_, time); }

    // When the player may ask the clan for materials again.
    std::int64_t TimestampNextResourceRequestAvailableAt() const { return nextRequest_; }
    void SetTimestampNextResourceRequestAvailableAt(std::int64_t time) { Set(nextRequest_, time); }
    bool HasResourceRequestAvailable() const { return DurationUntilNextResourceRequestAvailable() <= 0; }
    std::int64_t DurationUntilNextResourceRequestAvailable() const;

    // The requests to which the player has given something already.
    void GiftsAdd(std::int64_t id, std::int64_t expiry);
    bool GiftsHas(std::int64_t id) const;
    void GiftsExpireBefore(std::int64_t time);

    // What the player has earned with gifts, since the first one of a day.
    std::int32_t DailyQuotaValue() const { return dailyQuotaValue_; }
    void AddToDailyQuota(std::int32_t value) { Set(dailyQuotaValue_, dailyQuotaValue_ + value); }
    void EnsureDailyQuotaDateAtLeast(std::int64_t end);
    void UpdateDailyQuotas();

    // Corrects times that were saved while the clock was wrong.
    void CorrectTimes();

    // Called with the player's clan, or an empty id, whenever something about it has changed. The messages of another
    // clan are all new.
    void CbClanUpdated(const std::string& clanId);

private:
    struct Gift final : JsonRecord {
        std::int64_t id = 0, expiry = 0;

    private:
        void Fields(JsonFields& f) override;
    };

    void Fields(JsonFields& f) override;
    template <class T>
    void Set(T& field, T value) {
        if (value == field) return;
        field = value;
        modified_();
    }

    ModifiedHook modified_;
    std::int32_t seenMessagesCount_ = 0;
    std::vector<Gift> gifts_;
    std::int32_t dailyQuotaValue_ = 0;
    std::int64_t dailyQuotaDate_ = 0;  // when the day ends, or 0 before the first gift
    std::int64_t latestGiftHandled_ = 0, nextRequest_ = 0, seenRequests_ = 0, lastSeenMessage_ = 0;
    ClanQuestSaveData quests_;
    std::string clanId_;  // isn't saved
};

}  // namespace Qarn
