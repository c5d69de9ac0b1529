/*
 * Binds the JSON names of the assault configuration to members and answers lookups by id or card
 * rarity. Each Fields function lists the members of its record, and that of LibAssault ends by
 * checking its tables when loading. A table that doesn't fit its maps thus raises a JsonError at
 * that point instead of causing trouble in a battle.
 */
#include "config/LibAssaultsData.h"

#include <fmt/format.h>

#include <utility>

#include "cards/Card.h"
#include "config/FindBy.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

// The first match in the order of the map wins if grades share a rarity. Easy is also a normal
// result, so callers can't tell a failure from the return value.
AssaultGradeId LibAssault::GetGradeIdForRarity(CardRarity rarity) const {
    for (const auto& [id, grade] : grades) {
        if (grade.rewardCard.rarity == rarity) return id;
    }
    Brimwick::Logging::LogErrorFormat("Couldn't find AssaultGradeId for given CardRarity {0}", rarity);
    return AssaultGradeId::Easy;
}

// Searches like GetGradeIdForRarity, so both settle on the same grade. The caller owns the card
// and must expect null.
std::unique_ptr<Card> LibAssault::GetRewardCardForRarity(const FuseEvolveCardLibrary& cards, CardRarity rarity) const {
    for (const auto& [id, grade] : grades) {
        if (grade.rewardCard.rarity == rarity) return Card::GetCard(cards, grade.rewardCard);
    }
    Brimwick::Logging::LogErrorFormat("Couldn't find AssaultGradeId and reward card for given CardRarity {0}", rarity);
    return nullptr;
}

// The pointer leads into assaults_ and is valid only while that list stays unchanged.
const LibAssault* LibAssaultsData::GetAssault(AssaultId id) const { return FindBy(assaults_, id, &LibAssault::id); }

AffinityFactors LibAssault::GetAffinityFactorsOverride(AffinityDomain affinity, AssaultGradeId grade) {
    if (grade == AssaultGradeId::Easy) return {};
    switch (affinity) {
        case AffinityDomain::Sun:
            // The three cases are one pattern, moved by one place each time: 1.3 is followed by
            // 0.7, and after the fourth place comes the second. The first factor stays 1.
            return {1, 1.3f, 0.7f, 1};
        case AffinityDomain::Moon:
            return {1, 1, 1.3f, 0.7f};
        case AffinityDomain::Cloud:
            return {1, 0.7f, 1, 1.3f};
        default:
            return {};
    }
}

void LibShardsData::Fields(JsonFields& f) {
    f("ForgeCost", forgeCost)("DailyShards", dailyShards);
    f.IgnoreKeyCase("DailyPrices", shardPrices, CardRarity::UNDEFINED);
    f.IgnoreKeyCase("FinalPrices", shardFinalPrices, CardRarity::UNDEFINED);
}

void LibAssaultGrade::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey)("CampaignDifficulty", campaignDifficulty);
    f("RewardCardId", rewardCard.baseId)("RewardCardRarity", rewardCard.rarity);
    f("WorldOffset", worldOffset)("LevelOffset", levelOffset)("LevelEnergyCost", levelEnergyCost);
    f("LevelRewardGold", levelRewardGold)("LevelAvatarXp", levelAvatarXp)("LevelRewards", levelRewards);
    f("RewardPerfect", rewardPerfect)("Available", available)("UseCardPool", useCardPool);
    f("ShardsPerStar", shardsPerStar)("RequiredAvatarLevel", requiredAvatarLevel);
    f("PowerLevelAdjustment", powerLevelAdjustment)("DifficultyRatingAdjustment", difficultyRatingAdjustment);
    f("LockedCardScore", lockedCardScore);
}

void LibAssault::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey)("Grades", grades).Required("Scheduler", scheduler);
    f.OmitEmpty("DashboardFeatureImage", dashboardFeatureImage);
    f("DashboardButtonBackground", dashboardButtonBackground)("DashboardButtonIcon", dashboardButtonIcon);
    f("RewardsLayerIcon", rewardsLayerIcon)("CardPools", cardPools).OmitEmpty("Bands", bands);
    if (cardPools && cardPools->IsEmpty()) cardPools.reset();  // an invasion can have an empty table
    f.Required("Levels", levels).Required("WorldMaps", worldMaps);
    // Comes last because the check needs both the grades and the maps.
    if (f.IsLoading()) CheckTables();
}

// Each node of a map has its own number in all tables of a grade.
void LibAssault::CheckTables() const {
    for (const auto& [id, grade] : grades) {
        const std::size_t size = grade.lockedCardScore.size();
        // The three tables must have the same length, since one node number is used for all of
        // them.
        const bool fits = size == grade.powerLevelAdjustment.size() && size == grade.difficultyRatingAdjustment.size();
        for (const LibRaidWorld& world : worldMaps.worlds) {
            // A map whose completionMapNodeTag is 12 needs at least 12 numbers. The comparison
            // handles the mixed signs, so a negative tag passes instead of turning into a huge
            // number.
            if (fits && std::cmp_greater_equal(size, world.completionMapNodeTag)) continue;
            throw JsonError(fmt::format("a table of the grade {} is too short for {}", Engine::Enum::Name(id),
                                        world.worldFilePath));
        }
    }
}

void LibAssaultsData::Fields(JsonFields& f) {
    f("AssaultGradeResetFactor", resetFactor_)("ResetCost", resetCost_)("ResetCostIncrement", resetCostIncrement_);
    f("Assaults", assaults_).Required("ShardValues", shards_).SortKeys();
}

}  // namespace Qarn::GameConfigs
