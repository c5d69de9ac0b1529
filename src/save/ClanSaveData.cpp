/*
 * Remembers what the player has seen, asked for and given in the clan, and holds the record of the
 * clan quests as a part of its own. Setters mark the save as changed just when a value differs.
 * The game's clock is read in seconds, so CorrectTimes has to convert before it judges the
 * nanosecond stamps.
 */
#include "save/ClanSaveData.h"

#include <algorithm>

#include "config/ClanConfig.h"
#include "data/json/JsonFields.h"
#include "shell/Game.h"

namespace Qarn {

void ClanSaveData::Gift::Fields(JsonFields& f) { f.Required("id", id).Required("ts", expiry); }

void ClanSaveData::Fields(JsonFields& f) {
    if (f.IsLoading()) lastSeenMessage_ = -1;
    f("seen_messages_count", seenMessagesCount_)("gifts", gifts_);
    f("daily_quota_value", dailyQuotaValue_)("daily_quota_date", dailyQuotaDate_);
    f("donations_ns", latestGiftHandled_)("request_date", nextRequest_);
    f("seen_material_requests_ns", seenRequests_)("last_seen_message_ns", lastSeenMessage_)("quests", quests_);
}

std::int64_t ClanSaveData::DurationUntilNextResourceRequestAvailable() const {
    return nextRequest_ - Now().UnixSeconds();
}

void ClanSaveData::GiftsAdd(std::int64_t id, std::int64_t expiry) {
    Gift& gift = gifts_.emplace_back();
    gift.id = id;
    gift.expiry = expiry;
    modified_();
}

bool ClanSaveData::GiftsHas(std::int64_t id) const { return std::ranges::find(gifts_, id, &Gift::id) != gifts_.end(); }

void ClanSaveData::GiftsExpireBefore(std::int64_t time) {
    if (std::erase_if(gifts_, [=](const Gift& gift) { return gift.expiry < time; }) > 0) modified_();
}

void ClanSaveData::EnsureDailyQuotaDateAtLeast(std::int64_t end) {
    // A day that is running keeps its end, even if the new one is later.
    if (dailyQuotaDate_ == 0) Set(dailyQuotaDate_, end);
}

void ClanSaveData::UpdateDailyQuotas() {
    // The day's last second still counts: with an end of 1000, the quota is cleared from 1001 on.
    if (dailyQuotaDate_ == 0 || dailyQuotaDate_ >= Now().UnixSeconds()) return;
    dailyQuotaDate_ = 0;
    dailyQuotaValue_ = 0;
    modified_();
}

// A time that lies further ahead than it can have been set comes from a clock that was wrong. It counts from now.
void ClanSaveData::CorrectTimes() {
    const std::int64_t now = Now().UnixSeconds();
    const auto correct = [&](std::int64_t& time, std::int64_t longest) {
        if (time > now + longest) Set(time, now + longest);
    };
    correct(nextRequest_, ClanConfig::ClanMaterialRequestWaitingPeriod);
    // With now at 1000 and a saved end of 100000, the end becomes 87400.
    correct(dailyQuotaDate_, 86400);
    for (Gift& gift : gifts_) correct(gift.expiry, ClanConfig::ClanMaterialRequestExpirationPeriod);
    // The clan server's clock may be a little ahead.
    const std::int64_t latestStamp = (now + 3600) * 1'000'000'000;
    if (seenRequests_ > latestStamp) Set(seenRequests_, now * 1'000'000'000);
    if (lastSeenMessage_ > latestStamp) Set(lastSeenMessage_, now * 1'000'000'000);
}

void ClanSaveData::CbClanUpdated(const std::string& clanId) {
    const std::string old = std::exchange(clanId_, clanId);
    // The id isn't saved, so the first call after loading finds an empty one and must keep the
    // loaded count. Leaving a clan gives an empty new id and does reset it.
    if (!old.empty() && old != clanId) SetSeenMessagesCount(0);
}

}  // namespace Qarn
