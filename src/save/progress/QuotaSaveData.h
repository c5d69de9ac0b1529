#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "save/ModifiedHook.h"
#include "save/SavedMap.h"

namespace Qarn {

// What players can do only so many times a day, or what costs more each time.
ENGINE_ENUM(DailyQuotaType, std::int32_t, VIDEO_AD_CHEST, ENERGY_FILL, RAID_RESET, SCAVENGE_RESET, CLAN_ARENA_REFRESH,
            BATTLE_DECK, ENERGY_BY_VIDEO_ADS, CLAN_ARENA_VIDEO_AD_REFRESH, REDUCE_ENEMY_STRENGTH_BY_VIDEO_AD,
            UPGRADE_CARD_WITH_GEMS)

// Counts what the player does each day. Days are dates on the server's clock.
class QuotaSaveData final : public JsonRecord {
public:
    explicit QuotaSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    std::int32_t GetDailyCount(DailyQuotaType type, Engine::DateTime day) const { return Get(counts_.Find(type), day); }
    void IncreaseDailyCount(DailyQuotaType type, Engine::DateTime day) { Increase(counts_.GetOrAdd(type), day); }
    // Skipped quests are counted for each quest slot: "quest_refresh_easy1".
    std::int32_t GetQuestRefreshDailyCount(std::string_view key, Engine::DateTime day) const {
        return Get(questRefreshCounts_.Find(key), day);
    }
    void IncreaseQuestRefreshDailyCount(std::string_view key, Engine::DateTime day) {
        Increase(questRefreshCounts_.GetOrAdd(key), day);
    }

private:
    struct DailyCount final : JsonRecord {
        Engine::DateTime day;
        std::int32_t count = 0;

    private:
        void Fields(JsonFields& f) override;
    };

    void Fields(JsonFields& f) override;
    // A clock that goes back by a day doesn't begin to count anew. A much later day comes from one that was wrong, and
    // mustn't block the player until then.
    static std::int32_t Get(const DailyCount* count, Engine::DateTime day) {
        const bool counts = count && count->day >= day && count->day <= day + Engine::TimeSpan::FromDays(1);
        return counts ? count->count : 0;
    }
    void Increase(DailyCount& count, Engine::DateTime day);

    ModifiedHook modified_;
    SavedMap<DailyQuotaType, DailyCount> counts_;
    Engine::OrderedMap<std::string, DailyCount> questRefreshCounts_;
};

}  // namespace Qarn
