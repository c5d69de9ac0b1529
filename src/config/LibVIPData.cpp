/*
 * Names the JSON keys of VIP levels and VIP events, and computes what one level has more than
 * another. The benefits of a level are listed in two tables that pair a key with a pointer to a
 * member. Loading, writing and subtracting all loop over these tables, so they can't disagree
 * about which fields exist.
 */
#include "config/LibVIPData.h"

#include <utility>

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

namespace {

// A new number in LibVIP needs a row here. Without it the field would keep its default when
// loading, and a difference of levels would show the value of the first level unchanged.
constexpr std::pair<const char*, std::int32_t LibVIP::*> NUMBERS[] = {
    {"Points", &LibVIP::points},
    {"EnergyCapBonus", &LibVIP::energyCapBonus},
    {"DailyEnergyFills", &LibVIP::dailyEnergyFills},
    {"DailyAutomatonCharges", &LibVIP::dailyAutomatonCharges},
    {"DailyRaidResets", &LibVIP::dailyRaidResets},
    {"DailyScavengeResets", &LibVIP::dailyScavengeResets},
    {"DailyClanArenasRefreshCount", &LibVIP::dailyClanArenasRefreshCount},
    {"QuestSlots", &LibVIP::questSlots},
    {"MissionSlots", &LibVIP::missionSlots},
    {"MaterialRequestBonus", &LibVIP::materialRequestBonus},
    {"AvatarExperienceBonus", &LibVIP::avatarExperienceBonus},
    {"GoldRewardBonus", &LibVIP::goldRewardBonus},
    {"EnergyRechargeBonus", &LibVIP::energyRechargeBonus},
    {"BeginnerQuestRefreshCount", &LibVIP::beginnerQuestRefreshCount},
    {"EasyQuestRefreshCount", &LibVIP::easyQuestRefreshCount},
    {"MediumQuestRefreshCount", &LibVIP::mediumQuestRefreshCount},
    {"HardQuestRefreshCount", &LibVIP::hardQuestRefreshCount},
    {"ExpertQuestRefreshCount", &LibVIP::expertQuestRefreshCount},
    {"NightmareQuestRefreshCount", &LibVIP::nightmareQuestRefreshCount},
    {"VipQuestRefreshCount", &LibVIP::vipQuestRefreshCount},
    {"MerchantSlots", &LibVIP::merchantSlots},
    {"ClanArenasBonus", &LibVIP::clanArenasBonus},
    {"BattleTicketCapBonus", &LibVIP::battleTicketCapBonus},
};
// Flags have a table of their own because a pointer to a bool member has another type, and because
// they are subtracted differently.
constexpr std::pair<const char*, bool LibVIP::*> FLAGS[] = {
    {"AllowFastForward4x", &LibVIP::allowFastForward4x},
    {"VipChestAvailable", &LibVIP::vipChestAvailable},
    {"SmartFill", &LibVIP::smartFill},
};

}  // namespace

// The first level is passed by value, so the copy can become the result. With 4 quest slots
// against 3 the result has 1; numbers turn negative where b has more. Points are subtracted like
// the rest.
LibVIP operator-(LibVIP a, const LibVIP& b) {
    for (const auto& [key, number] : NUMBERS) a.*number -= b.*number;
    // Tells whether the levels differ, not which one has the benefit: true against false gives
    // true, and so does false against true.
    for (const auto& [key, flag] : FLAGS) a.*flag = a.*flag != b.*flag;
    return a;
}

void LibVIP::Fields(JsonFields& f) {
    for (const auto& [key, number] : NUMBERS) f(key, this->*number);
    for (const auto& [key, flag] : FLAGS) f(key, this->*flag);
}

void LibVIPData::Fields(JsonFields& f) { f("Vips", vips_).SortKeys(); }

void LibVIPEventBuff::Fields(JsonFields& f) {
    // The multiplier is a plain number, whereas the card's properties are optional: one that is
    // unset doesn't narrow down the cards.
    f("DamageMultiplier", damageMultiplier)("CardBaseId", cardBaseId)("CardGroup", cardGroup);
    f("CardRarity", cardRarity)("AffinityDomain", affinityDomain);
}

void LibVIPEvent::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey)("SubtitleKey", subtitleKey)("DashboardFeatureImage", dashboardFeatureImage);
    // Vip is a whole LibVIP with the same keys as a level, so a row added to the tables above also
    // works for events.
    f.Required("Vip", vip)("VipBuffs", vipBuffs);
}

void LibVIPEventsData::Fields(JsonFields& f) {
    f("VipEvents", events_)("UpcomingEventInterval", upcomingEventInterval_).SortKeys();
}

}  // namespace Qarn::GameConfigs
