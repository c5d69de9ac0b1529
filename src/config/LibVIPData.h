#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "cards/affinity/AffinityDomain.h"
#include "data/json/JsonRecord.h"
#include "engine/base/TimeSpan.h"

namespace Qarn::GameConfigs {

// The benefits of a VIP level.
struct LibVIP final : JsonRecord {
    std::int32_t points = 0;  // to reach the level
    std::int32_t energyCapBonus = 0;
    std::int32_t dailyEnergyFills = 0;       // more than the two that everybody can buy
    std::int32_t dailyAutomatonCharges = 0;  // given to the player each day
    std::int32_t dailyRaidResets = 0;
    std::int32_t dailyScavengeResets = 0;
    std::int32_t dailyClanArenasRefreshCount = 0;  // more than the one that everybody can buy
    std::int32_t questSlots = 0;
    std::int32_t missionSlots = 0;
    std::int32_t materialRequestBonus = 0;
    std::int32_t avatarExperienceBonus = 0;  // in percent
    std::int32_t goldRewardBonus = 0;        // in percent
    std::int32_t energyRechargeBonus = 0;    // in percent
    std::int32_t beginnerQuestRefreshCount = 0;
    std::int32_t easyQuestRefreshCount = 0;
    std::int32_t mediumQuestRefreshCount = 0;
    std::int32_t hardQuestRefreshCount = 0;
    std::int32_t expertQuestRefreshCount = 0;
    std::int32_t nightmareQuestRefreshCount = 0;
    std::int32_t vipQuestRefreshCount = 0;
    std::int32_t merchantSlots = 0;
    std::int32_t clanArenasBonus = 0;
    std::int32_t battleTicketCapBonus = 0;
    bool allowFastForward4x = false;
    bool vipChestAvailable = false;
    bool smartFill = false;  // one tap chooses the cards of a mission

    bool HasDailyGifts() const { return dailyAutomatonCharges > 0; }

    // What level a has more than level b. Flags are set if the levels differ.
    friend LibVIP operator-(LibVIP a, const LibVIP& b);

private:
    void Fields(JsonFields& f) override;
};

// The levels of the VIP programme. The first is that of players without VIP points.
class LibVIPData final : public JsonRecord {
public:
    const std::vector<LibVIP>& Vips() const { return vips_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibVIP> vips_;
};

// More damage for some cards during a VIP event: for those that have all that is set here.
struct LibVIPEventBuff final : JsonRecord {
    float damageMultiplier = 0;
    std::optional<CardBaseId> cardBaseId;
    std::optional<CardGroup> cardGroup;
    std::optional<CardRarity> cardRarity;
    std::optional<AffinityDomain> affinityDomain;

private:
    void Fields(JsonFields& f) override;
};

struct LibVIPEvent final : JsonRecord {
    std::string id;
    std::string titleKey, subtitleKey;
    std::string dashboardFeatureImage;
    LibVIP vip;
    std::vector<LibVIPEventBuff> vipBuffs;

private:
    void Fields(JsonFields& f) override;
};

// Times when everybody has VIP benefits. The game has no such events yet, and doesn't use this.
class LibVIPEventsData final : public JsonRecord {
public:
    Engine::TimeSpan UpcomingEventInterval() const { return upcomingEventInterval_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibVIPEvent> events_;
    Engine::TimeSpan upcomingEventInterval_;
};

}  // namespace Qarn::GameConfigs
