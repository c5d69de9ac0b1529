/*
 * Chooses the current raid, its map and its levels from the configured lists. A raid stores only
 * the ids of its worlds and levels, so its methods take the LibRaidsData that holds them and look
 * them up there. The generation then selects the entry without any stored state, so equal
 * arguments give equal results for the same settings. A missing id and an empty list both end in
 * std::out_of_range, while the lookups in LibRaidsData return null or 0.
 */
#include "config/LibRaidsData.h"

#include <algorithm>

#include "config/FindBy.h"
#include "data/json/JsonFields.h"
#include "framework/extensions/ListExtensions.h"

namespace Qarn::GameConfigs {

std::string LibRaidLevels::GetLevelFilePathForGeneration(std::int32_t generation, std::int32_t index) const {
    // A copy is shuffled, with the generation as the seed, so the order depends only on the
    // generation and the configured list. Shuffling the member itself would make it depend on
    // earlier calls as well.
    std::vector<std::string> shuffled = levelFilePaths;
    Engine::Random random(generation);
    Brimwick::Extensions::Shuffle(shuffled, random);
    return TakeInTurn(shuffled, index);
}

const LibRaidWorld& LibRaid::GetWorldForGeneration(const LibRaidsData& raids, std::int32_t generation,
                                                   std::int32_t worldOffset) const {
    const LibRaidWorlds* worlds = raids.GetWorlds(worldsId);
    if (!worlds) throw std::out_of_range("the raid has no maps");
    // With 3 worlds, generation 7 and offset 1 give 8 % 3 = 2, the third world; the next
    // generation returns to the first.
    return TakeInTurn(worlds->worlds, generation + worldOffset);
}

std::string LibRaid::GetLevelFilePathForGeneration(const LibRaidsData& raids, std::int32_t generation,
                                                   const LibRaidGrade& grade, std::int32_t mapNodeTag) const {
    // The difficulty for the power level decides here, not the one for the required avatar level.
    const bool isEasy = grade.powerLevelAdjustmentDifficulty == RaidDifficulty::Easy;
    const LibRaidLevels* levels = raids.GetLevels(isEasy ? easyLevelsId : levelsId);
    if (!levels) throw std::out_of_range("the raid has no levels");
    return levels->GetLevelFilePathForGeneration(generation, mapNodeTag + grade.levelOffset);
}

const LibRaid* LibRaidsData::GetRaid(std::string_view id) const { return FindBy(raids_, id, &LibRaid::id); }

const LibRaid* LibRaidsData::GetCurrentRaid(RaidTier tier, NetworkTime now) const {
    // If several raids of the tier are visible at once, the first in the list wins.
    const auto isCurrent = [&](const LibRaid& raid) { return raid.tier == tier && raid.scheduler.IsVisible(now); };
    const auto found = std::ranges::find_if(raids_, isCurrent);
    return found == raids_.end() ? nullptr : &*found;
}

std::int32_t LibRaidsData::GetRequiredAvatarLevel(RaidDifficulty difficulty, RaidTier tier) const {
    const LibRaidDifficultyInfo* info = GetDifficultyInfo(difficulty);
    // A difficulty without an entry and a tier without one both count as no requirement.
    const LibRaidTierInfo* tierInfo = info ? info->tiers.Find(tier) : nullptr;
    return tierInfo ? tierInfo->requiredAvatarLevel : 0;
}

void LibRaidWorld::Fields(JsonFields& f) {
    f("WorldFilePath", worldFilePath)("CompletionMapNodeTag", completionMapNodeTag);
}

void LibRaidWorlds::Fields(JsonFields& f) { f("Worlds", worlds); }

void LibRaidLevels::Fields(JsonFields& f) { f("LevelFilePaths", levelFilePaths); }

void LibRaidGrade::Fields(JsonFields& f) {
    f("TitleKey", titleKey)("CampaignDifficulty", campaignDifficulty);
    f("RequiredAvatarLevelDifficulty", requiredAvatarLevelDifficulty);
    f("RequiredAvatarLevelTier", requiredAvatarLevelTier).Required("Reward", reward);
    f("PowerLevelAdjustmentDifficulty", powerLevelAdjustmentDifficulty);
    f("WorldOffset", worldOffset)("LevelOffset", levelOffset)("LevelEnergyCost", levelEnergyCost);
    f("LevelRewardGold", levelRewardGold)("LevelAvatarXp", levelAvatarXp);
    f("DifficultyRatingAdjustment", difficultyRatingAdjustment)("LevelRewards", levelRewards);
}

void LibRaid::Fields(JsonFields& f) {
    f("Id", id)("Tier", tier)("TitleKey", titleKey)("Grades", grades).Required("Scheduler", scheduler);
    f("WorldsId", worldsId)("EasyLevelsId", easyLevelsId)("LevelsId", levelsId);
    f("Bands", bands)("LastBands", lastBands);
}

void LibRaidTierInfo::Fields(JsonFields& f) {
    f("RequiredAvatarLevel", requiredAvatarLevel)("AvatarLevelUpTextKey", avatarLevelUpTextKey);
}

void LibRaidDifficultyInfo::Fields(JsonFields& f) {
    f("TiersMap", tiers)("PowerLevelAdjustment", powerLevelAdjustment);
}

void LibRaidsData::Fields(JsonFields& f) {
    f("RaidGradeResetFactor", resetFactor_)("Raids", raids_)("DifficultiesMap", difficulties_);
    f("WorldsMap", worlds_)("LevelsMap", levels_).SortKeys();
}

}  // namespace Qarn::GameConfigs
