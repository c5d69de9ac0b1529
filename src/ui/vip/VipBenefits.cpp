/*
 * Compares two VIP levels and sorts what the higher one adds into new features and daily perks. A
 * table ties each text key to a field of LibVIP, a kind and an icon. GetNewFeaturesAndDailys walks
 * it in order, takes from the delta whether a row belongs in the result, and from the higher level
 * the number to show. The set of seen keys is kept between calls, so the order in which levels are
 * asked for changes the outcome.
 */
#include "ui/vip/VipBenefits.h"

#include <variant>

#include "config/LibVIPData.h"
#include "shop/VipManager.h"

namespace Qarn {

using GameConfigs::LibVIP;

namespace {

// OneTimeNewFeature rows are new features the first time a categorizer meets them, and daily perks
// from then on. The other two kinds go to the same list at every call.
enum class Kind { Daily, OneTimeNewFeature, NewFeature };

// The value points to a number or a flag of LibVIP. Key and icon are views of string literals, so
// benefits and the set of seen keys can hold them without a copy.
struct Row {
    std::string_view key;
    std::variant<std::int32_t LibVIP::*, bool LibVIP::*> value;
    Kind kind;
    std::string_view icon;
};

constexpr Row Rows[] = {
    {"UI_VIP_ENERGY_CAP_BONUS", &LibVIP::energyCapBonus, Kind::Daily, "ui/resource_energy_nobg"},
    {"UI_VIP_DAILY_ENERGY_FILLS", &LibVIP::dailyEnergyFills, Kind::Daily, "ui/resource_energy_nobg"},
    {"UI_VIP_DAILY_CLAN_ARENA_REFRESH", &LibVIP::dailyClanArenasRefreshCount, Kind::Daily, "ui/resource_clan_credits"},
    {"UI_VIP_CLAN_QUEST_TICKET_CAP_BONUS", &LibVIP::battleTicketCapBonus, Kind::Daily, "ui/resource_clan_energy"},
    {"UI_VIP_DAILY_AUTOMATON_CHARGES", &LibVIP::dailyAutomatonCharges, Kind::Daily,
     "materials/material_automaton_charge"},
    {"UI_VIP_DAILY_RAID_RESETS", &LibVIP::dailyRaidResets, Kind::OneTimeNewFeature, "ui/sword"},
    {"UI_VIP_DAILY_SCAVENGE_RESETS", &LibVIP::dailyScavengeResets, Kind::OneTimeNewFeature, "ui/compass"},
    {"UI_VIP_QUEST_SLOTS", &LibVIP::questSlots, Kind::NewFeature, "ui/scroll"},
    {"UI_VIP_MISSION_SLOTS", &LibVIP::missionSlots, Kind::OneTimeNewFeature, "ui/target"},
    {"UI_VIP_MATERIAL_REQUEST_BONUS", &LibVIP::materialRequestBonus, Kind::Daily, "ui/bag"},
    {"UI_VIP_AVATAR_XP_BONUS", &LibVIP::avatarExperienceBonus, Kind::Daily, "ui/resource_xp"},
    {"UI_VIP_GOLD_REWARD_BONUS", &LibVIP::goldRewardBonus, Kind::Daily, "ui/resource_gold"},
    {"UI_VIP_ENERGY_RECHARGE_BONUS", &LibVIP::energyRechargeBonus, Kind::Daily, "ui/resource_energy_nobg"},
    {"UI_VIP_REFRESH_BEGINNER_QUEST", &LibVIP::beginnerQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_EASY_QUEST", &LibVIP::easyQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_MEDIUM_QUEST", &LibVIP::mediumQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_HARD_QUEST", &LibVIP::hardQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_EXPERT_QUEST", &LibVIP::expertQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_NIGHTMARE_QUEST", &LibVIP::nightmareQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_REFRESH_VIP_QUEST", &LibVIP::vipQuestRefreshCount, Kind::OneTimeNewFeature, "ui/scroll"},
    {"UI_VIP_MERCHANT_SLOTS", &LibVIP::merchantSlots, Kind::OneTimeNewFeature, "ui/resource_gold_pile"},
    {"UI_VIP_CLAN_QUEST_ARENAS", &LibVIP::clanArenasBonus, Kind::NewFeature, "ui/resource_clan_credits"},
    {"UI_VIP_FF_4X", &LibVIP::allowFastForward4x, Kind::NewFeature, "ui/battle"},
    {"UI_VIP_CHEST", &LibVIP::vipChestAvailable, Kind::NewFeature, "ui/chest_vip"},
    {"UI_VIP_SMART_FILL", &LibVIP::smartFill, Kind::NewFeature, "ui/cards"},
};

// A flag counts as 0 or 1, so flags and numbers pass through the same test.
std::int32_t ValueOf(const Row& row, const LibVIP& vip) {
    return std::visit([&](auto benefit) { return static_cast<std::int32_t>(vip.*benefit); }, row.value);
}

}  // namespace

VipBenefits VipBenefitCategorizer::GetNewFeaturesAndDailys(std::int32_t lowerLevel, std::int32_t higherLevel) {
    const LibVIP &higher = VipManager::VipDataForLevel(higherLevel),
                 delta = VipManager::GetVipsDelta(lowerLevel, higherLevel);
    VipBenefits benefits;
    for (const Row& row : Rows) {
        if (ValueOf(row, delta) <= 0) continue;
        // The key is inserted just for OneTimeNewFeature rows, and second is false if it was there
        // already. If raid resets grow from 0 to 1 and then to 2, the first step gives a new
        // feature with total 1, the next a daily perk with total 2.
        const bool isDaily = row.kind == Kind::Daily ||
                             (row.kind == Kind::OneTimeNewFeature && !seenOneTimeFeatures_.insert(row.key).second);
        (isDaily ? benefits.dailyPerks : benefits.newFeatures).push_back({row.key, row.icon, ValueOf(row, higher)});
    }
    return benefits;
}

// The level before the new one isn't skipped: what it brought is still new to the player.
void VipBenefitCategorizer::SkipToLevel(std::int32_t level) {
    // The results are dropped; what counts is the keys that the calls leave in the set. For level
    // 5 the steps are 0 to 1, 1 to 2 and 2 to 3. For levels 1 and 2 there are none.
    for (std::int32_t skipped = 1; skipped <= level - 2; ++skipped) GetNewFeaturesAndDailys(skipped - 1, skipped);
}

}  // namespace Qarn
