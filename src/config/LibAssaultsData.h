#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/affinity/AffinityFactors.h"
#include "cards/rewards/RewardItem.h"
#include "config/LibEventScheduler.h"
#include "config/LibRaidsData.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "map/AssaultId.h"
#include "map/CampaignDifficulty.h"

namespace Qarn {
class Card;
class FuseEvolveCardLibrary;
}  // namespace Qarn

namespace Qarn::GameConfigs {

// Cards that may be used in an event, by generation.
using CardPools = Engine::OrderedMap<std::int32_t, std::vector<CardBaseId>>;

// Prices of shards, from which players forge cards.
struct LibShardsData final : JsonRecord {
    std::int32_t forgeCost = 0;    // shards for a card
    std::int32_t dailyShards = 0;  // shards that a purchase gives
    // The gems for the first purchase of a day, the second and so on.
    Engine::OrderedMap<CardRarity, std::vector<std::int32_t>> shardPrices;
    // The gems for each shard that is still missing for a card.
    Engine::OrderedMap<CardRarity, std::int32_t> shardFinalPrices;

private:
    void Fields(JsonFields& f) override;
};

struct LibAssaultGrade final : JsonRecord {
    AssaultGradeId id = AssaultGradeId::Easy;
    std::string titleKey;
    CampaignDifficulty campaignDifficulty = CampaignDifficulty::NORMAL;
    FuseEvolveCardIdent rewardCard;  // the card whose shards players win, new and without duplicates
    std::int32_t shardsPerStar = 0;
    std::int32_t worldOffset = 0;
    std::int32_t levelOffset = 0;
    std::int32_t levelEnergyCost = 0;
    std::int32_t levelRewardGold = 0;
    std::int32_t levelAvatarXp = 0;
    std::vector<RewardItemList> levelRewards;
    RewardItemList rewardPerfect;  // for all stars
    std::int32_t requiredAvatarLevel = 0;
    bool available = false;
    bool useCardPool = false;  // otherwise all towers, heroes and spells may be used
    // These have a number for each node of the map.
    std::vector<std::int32_t> powerLevelAdjustment, difficultyRatingAdjustment;
    // The strength of the reward card, which is lent to players.
    std::vector<std::int32_t> lockedCardScore;

    // Throws if there are no rewards.
    const RewardItemList& GetLevelRewardsForGeneration(std::int32_t generation, std::int32_t mapNodeTag) const {
        return TakeInTurn(levelRewards, generation + mapNodeTag);
    }

private:
    void Fields(JsonFields& f) override;
};

struct LibAssault final : JsonRecord {
    AssaultId id = AssaultId::Pibbin;
    std::string titleKey;
    Engine::OrderedMap<AssaultGradeId, LibAssaultGrade> grades;
    LibEventSchedulerPeriodic scheduler;
    std::string dashboardFeatureImage, dashboardButtonBackground, dashboardButtonIcon, rewardsLayerIcon;
    std::optional<CardPools> cardPools;
    // Files of bands from which the waves are made, in place of those of the levels. Each affinity of the event has its
    // own enemies.
    Engine::OrderedMap<AffinityDomain, std::vector<std::string>> bands;
    LibRaidLevels levels;
    LibRaidWorlds worldMaps;

    // The factors for the battles of a grade. All but the easy one favour the affinity of the event.
    static AffinityFactors GetAffinityFactorsOverride(AffinityDomain affinity, AssaultGradeId grade);
    // These throw if there are no maps or levels.
    const LibRaidWorld& GetWorldForGeneration(std::int32_t generation, std::int32_t worldOffset) const {
        return TakeInTurn(worldMaps.worlds, generation + worldOffset);
    }
    std::string GetLevelFilePathForGeneration(std::int32_t generation, const LibAssaultGrade& grade,
                                              std::int32_t mapNodeTag) const {
        return levels.GetLevelFilePathForGeneration(generation, mapNodeTag + grade.levelOffset);
    }
    // The grade whose reward card has this rarity, and that card. If there is none, these log an error and return Easy
    // or null.
    AssaultGradeId GetGradeIdForRarity(CardRarity rarity) const;
    std::unique_ptr<Card> GetRewardCardForRarity(const FuseEvolveCardLibrary& cards, CardRarity rarity) const;

private:
    void Fields(JsonFields& f) override;
    void CheckTables() const;
};

// Assaults: events that change each day.
class LibAssaultsData final : public JsonRecord {
public:
    // What a reset of a grade adds to its generation, so that it gets other maps and levels.
    std::int32_t AssaultGradeResetFactor() const { return resetFactor_; }
    // The gems for the first reset of a grade in a day, and what each further one costs more.
    std::int32_t ResetCost() const { return resetCost_; }
    std::int32_t ResetCostIncrement() const { return resetCostIncrement_; }
    const std::vector<LibAssault>& Assaults() const { return assaults_; }
    // Returns null if there is no such assault.
    const LibAssault* GetAssault(AssaultId id) const;
    const LibShardsData& GetShardData() const { return shards_; }

private:
    void Fields(JsonFields& f) override;

    std::int32_t resetFactor_ = 0;
    std::int32_t resetCost_ = 0;
    std::int32_t resetCostIncrement_ = 0;
    std::vector<LibAssault> assaults_;
    LibShardsData shards_;
};

}  // namespace Qarn::GameConfigs
