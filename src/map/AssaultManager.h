#pragma once

#include <cstdint>
#include <optional>

#include "config/LibAssaultsData.h"
#include "config/LibEventScheduler.h"
#include "data/json/Json.h"

namespace Qarn {

// Knows which assault runs and which comes next, as the server has scheduled them. When an assault has ended, its shop
// for shards stays open for a while.
class AssaultManager {
    using LibAssault = GameConfigs::LibAssault;

public:
    explicit AssaultManager(const GameConfigs::LibAssaultsData& assaults) : assaults_(assaults) {}

    // Takes the server's answer. An event that it doesn't have, or that can't be read, isn't scheduled.
    void SetSchedules(const Json& answer);

    // These return null if there is none. Before the server has told the time, no assault begins or ends.
    const LibAssault* GetActiveAssault();
    const LibAssault* GetActiveShardShop();
    const LibAssault* GetUpcomingAssault();
    bool IsAssaultEnabled() { return GetActiveAssault() || GetUpcomingAssault() || GetActiveShardShop(); }

    // The number of the event, or -1 if there is none.
    std::int32_t GetCurrentEventGeneration() const { return current_ ? current_->Generation() : -1; }
    std::int32_t GetUpcomingEventGeneration() const { return upcoming_ ? upcoming_->Generation() : -1; }
    AffinityDomain GetCurrentAffinity() const { return current_ ? current_->Affinity() : AffinityDomain::Neutral; }
    AffinityDomain GetUpcomingAffinity() const { return upcoming_ ? upcoming_->Affinity() : AffinityDomain::Neutral; }
    Engine::TimeSpan GetTimeLeftFromAssault() const;
    Engine::TimeSpan GetTimeFromAssaultStart() const;
    Engine::TimeSpan GetTimeLeftFromClearance() const;
    Engine::TimeSpan GetTimeUntilAssault() const;

    const GameConfigs::LibShardsData& GetCurrentShardData() const { return assaults_.GetShardData(); }
    // The avatar level from which on the player can play one of the grades.
    static std::int32_t GetMinimumAvatarLevel(const LibAssault& assault);

private:
    const GameConfigs::LibAssaultsData& assaults_;
    std::optional<GameConfigs::AssaultSchedule> current_, upcoming_;
};

}  // namespace Qarn
