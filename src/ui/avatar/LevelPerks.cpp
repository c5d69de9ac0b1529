/*
 * Works out what opens at a level of the avatar by going through the configuration: card slots,
 * improvements, grades of assaults and invasions, campaigns and missions. The Add functions append
 * to one list, so the order of the calls is the order of the perks. GetUnlockedPerks serves a
 * single level and leaves out locked campaigns and improvements that wait for one.
 * GetPerksOfLevels lists those too, with their condition, and adds the battle tickets. Both read
 * the player's save to find the conditions.
 */
#include "ui/avatar/LevelPerks.h"

#include <algorithm>
#include <iterator>

#include "cards/CurrencyUtils.h"
#include "cards/avatar/AvatarUtils.h"
#include "config/LibAssaultsData.h"
#include "config/LibAvatarImprovementsData.h"
#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibMissionsData.h"
#include "config/LibraryManager.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "quests/MissionsManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

using Perks = std::vector<LevelPerk>;

constexpr const char* CARD_SLOT_UNLOCKED_LOC_KEY = "UI_AVATARLEVELUPNOTIFICATIONLAYER_CARD_SLOT_UNLOCKED";
constexpr const char* CAMPAIGN_UNLOCKED_LOC_KEY = "UI_AVATARLEVELUPNOTIFICATIONLAYER_CAMPAIGN_UNLOCKED";
constexpr const char* MISSION_UNLOCKED_LOC_KEY = "UI_AVATARLEVELUPNOTIFICATIONLAYER_MISSIONS_UNLOCKED";
constexpr const char* BATTLE_TICKETS_LOC_KEY = "UI_AVATARIMPROVEMENTNODE_BATTLE_TICKET_CAP_%d";
constexpr const char* MISSIONS_LEVEL_UP_PERKS_KEY = "UI_AVATARIMPROVEMENTNODE_MISSIONS_ADDED_%d";
constexpr const char* MissionsPicture = "ui/target";

// A level counts when it gives more slots than the one below it. One perk is added, however many
// slots the step brings.
void AddCardSlot(Perks& perks, std::int32_t level) {
    if (AvatarUtils::GetUnlockedBattleCardSlots(level) > AvatarUtils::GetUnlockedBattleCardSlots(level - 1)) {
        perks.push_back({{CARD_SLOT_UNLOCKED_LOC_KEY}, "ui/cards", true});
    }
}

// Names the first campaign that the player has to complete before this one. Empty if there is none.
Brimwick::LocTextConfig ConditionOf(const GameConfigs::LibCampaign& campaign) {
    const auto missing = PlayerSave().GetCampaignModeProgress().GetUnfulfilledRequiredCampaignIds(campaign);
    const auto* first =
        missing.empty() ? nullptr : Configuration().CampaignsData().GetCampaignWithCampaignId(missing[0]);
    // Also empty when the configuration has no campaign with that id.
    if (!first) return {};
    return {"UI_CAMPAIGNSLAYER_CAMPAIGN_LOCKED_TEXT",
            {LocalizationManager::Instance().Translate(first->campaignTitle)}};
}

// With `onlyOpen`, improvements whose campaign still has unfulfilled requirements are dropped.
// Otherwise they stay and carry the condition. An improvement without a known campaign has no
// condition.
void AddImprovements(Perks& perks, std::int32_t level, bool onlyOpen) {
    for (const auto& improvement : Configuration().AvatarImprovementsData().GetAvatarImprovementsForLevel(level)) {
        const auto* campaign = Configuration().CampaignsData().GetCampaignWithCampaignId(improvement.campaignId);
        const Brimwick::LocTextConfig condition = campaign ? ConditionOf(*campaign) : Brimwick::LocTextConfig();
        if (onlyOpen && !condition.textKey.empty()) continue;
        perks.push_back({{improvement.textKey}, improvement.picture, false, condition});
    }
}

// The `auto` parameter makes this a template, so the grades of assaults and invasions may be of
// different types. The level has to match exactly, so a grade isn't repeated at the levels above
// it.
void AddGrade(Perks& perks, std::int32_t level, const std::string& event, const auto& grade, const char* picture) {
    if (!grade.available || grade.requiredAvatarLevel != level) return;
    const LocalizationManager& texts = LocalizationManager::Instance();
    perks.push_back({{"AVATAR_IMPROVEMENT_GRADE", {texts.Translate(event), texts.Translate(grade.titleKey)}}, picture});
}

// The configuration lists the events themselves, which open with their first grade.
void AddGrades(Perks& perks, std::int32_t level) {
    for (const auto& assault : Configuration().AssaultsData().Assaults()) {
        // With a minimum of 5, a grade for level 5 is passed over here, while one for level 8 is
        // listed at level 8.
        if (level <= AssaultManager::GetMinimumAvatarLevel(assault)) continue;
        for (const auto& [id, grade] : assault.grades) AddGrade(perks, level, assault.titleKey, grade, "ui/shield");
    }
    for (const auto& invasion : Configuration().InvasionsData().GetInvasions()) {
        if (level <= InvasionManager::GetMinimumAvatarLevel(invasion)) continue;
        for (const auto& grade : invasion.grades) AddGrade(perks, level, invasion.titleKey, grade, "ui/skull");
    }
}

void AddCampaigns(Perks& perks, std::int32_t level, const CampaignModeProgress* progress) {
    for (const auto* campaign :
         Configuration().CampaignsData().GetCampaignsWithDifficulty(CampaignDifficulty::NORMAL)) {
        // Without `progress`, locked campaigns are listed as well.
        if (campaign->requiredAvatarLevel != level || (progress && progress->IsCampaignLocked(*campaign))) continue;
        perks.push_back(
            {{CAMPAIGN_UNLOCKED_LOC_KEY, {LocalizationManager::Instance().Translate(campaign->campaignTitle)}},
             "map/" + campaign->standard,
             false,
             ConditionOf(*campaign)});
    }
}

}  // namespace

Perks GetUnlockedPerks(std::int32_t avatarLevel) {
    Perks perks;
    AddCardSlot(perks, avatarLevel);
    AddImprovements(perks, avatarLevel, true);
    AddGrades(perks, avatarLevel);
    AddCampaigns(perks, avatarLevel, &PlayerSave().GetCampaignModeProgress());
    if (avatarLevel == Configuration().MissionsData().AvatarLevelToUnlockMissions()) {
        perks.push_back({{MISSION_UNLOCKED_LOC_KEY}, MissionsPicture});
    }
    return perks;
}

std::vector<Perks> GetPerksOfLevels(std::int32_t lastLevel) {
    const auto tickets = [](std::int32_t level) {
        return CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::BattleTicket, level);
    };
    std::vector<Perks> levels;
    std::int32_t missions = 0;
    for (std::int32_t level = 1; level <= lastLevel; ++level) {
        // Added even if it stays empty, so that level n is found at index n - 1. The reference
        // holds until the next emplace_back, which may move the lists.
        Perks& perks = levels.emplace_back();
        AddImprovements(perks, level, false);
        AddGrades(perks, level);
        AddCampaigns(perks, level, nullptr);
        // Each level is compared with the one below: a cap of 10 after one of 8 gives a perk of 2.
        // Level 1 is compared with level 0.
        if (const std::int32_t more = tickets(level) - tickets(level - 1); more > 0) {
            perks.push_back({{BATTLE_TICKETS_LOC_KEY, {more}}, "ui/resource_clan_energy"});
        }
        AddCardSlot(perks, level);
        const std::int32_t open = Missions().GetNumberOfMissionAtAvatarLevel(level);
        // `missions` holds the highest number so far. With 2 from level 5 and 3 from level 9,
        // level 9 adds 1 and the levels between add nothing.
        if (open <= missions) continue;
        perks.push_back({{MISSIONS_LEVEL_UP_PERKS_KEY, {open - missions}}, MissionsPicture});
        missions = open;
    }
    return levels;
}

}  // namespace Qarn
