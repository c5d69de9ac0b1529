#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "config/LibEventScheduler.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "map/CampaignDifficulty.h"
#include "map/RaidIds.h"

namespace Qarn::GameConfigs {

class LibRaidsData;

// Events use the items of a list in turn, and begin anew after the last. Throws if the list is empty.
template <class T>
const T& TakeInTurn(const std::vector<T>& items, std::int32_t index) {
    if (items.empty()) throw std::out_of_range("the list is empty");
    return items[static_cast<std::uint32_t>(index) % items.size()];
}

struct LibRaidWorld final : JsonRecord {
    std::string worldFilePath;
    std::int32_t completionMapNodeTag = 0;  // the node whose level completes the world

private:
    void Fields(JsonFields& f) override;
};

// Maps, which an event uses in turn.
struct LibRaidWorlds final : JsonRecord {
    std::vector<LibRaidWorld> worlds;

private:
    void Fields(JsonFields& f) override;
};

// Levels for the nodes of the maps.
struct LibRaidLevels final : JsonRecord {
    std::vector<std::string> levelFilePaths;

    // Each generation has its own order, which is the same for all players. Throws if there are no levels.
    std::string GetLevelFilePathForGeneration(std::int32_t generation, std::int32_t index) const;

private:
    void Fields(JsonFields& f) override;
};

struct LibRaidGrade final : JsonRecord {
    std::string titleKey;
    CampaignDifficulty campaignDifficulty = CampaignDifficulty::NORMAL;  // changes nothing: levels are read at Normal
    // The avatar level that is required for this difficulty of this tier.
    RaidDifficulty requiredAvatarLevelDifficulty = RaidDifficulty::Easy;
    RaidTier requiredAvatarLevelTier = RaidTier::Generic;
    RewardItem reward;  // for completing the map
    RaidDifficulty powerLevelAdjustmentDifficulty = RaidDifficulty::Easy;
    std::int32_t worldOffset = 0;
    std::int32_t levelOffset = 0;
    std::int32_t levelEnergyCost = 0;
    std::int32_t levelRewardGold = 0;
    std::int32_t levelAvatarXp = 0;
    std::int32_t difficultyRatingAdjustment = 0;
    std::vector<RewardItemList> levelRewards;

    // Throws if there are no rewards.
    const RewardItemList& GetLevelRewardsForGeneration(std::int32_t generation, std::int32_t mapNodeTag) const {
        return TakeInTurn(levelRewards, generation + mapNodeTag);
    }

private:
    void Fields(JsonFields& f) override;
};

struct LibRaid final : JsonRecord {
    std::string id;
    RaidTier tier = RaidTier::Generic;
    std::string titleKey;
    Engine::OrderedMap<RaidGradeKey, LibRaidGrade> grades;
    LibEventSchedulerPeriodic scheduler;
    RaidWorldsId worldsId = RaidWorldsId::IronWorlds;
    RaidLevelsId easyLevelsId = RaidLevelsId::IronLevelsEasy;
    RaidLevelsId levelsId = RaidLevelsId::IronLevelsEasy;
    // Files of bands from which the waves are made, in place of those of the levels. The last battle of a map has a
    // boss.
    std::vector<std::string> bands, lastBands;

    // The map and the levels of a grade. The offset makes grades use different maps at the same time. There are easier
    // levels for grades of the difficulty Easy. These throw if there are no maps or levels.
    const LibRaidWorld& GetWorldForGeneration(const LibRaidsData& raids, std::int32_t generation,
                                              std::int32_t worldOffset) const;
    std::string GetLevelFilePathForGeneration(const LibRaidsData& raids, std::int32_t generation,
                                              const LibRaidGrade& grade, std::int32_t mapNodeTag) const;

private:
    void Fields(JsonFields& f) override;
};

struct LibRaidTierInfo final : JsonRecord {
    std::int32_t requiredAvatarLevel = 0;
    std::string avatarLevelUpTextKey;

private:
    void Fields(JsonFields& f) override;
};

struct LibRaidDifficultyInfo final : JsonRecord {
    Engine::OrderedMap<RaidTier, LibRaidTierInfo> tiers;
    std::int32_t powerLevelAdjustment = 0;

private:
    void Fields(JsonFields& f) override;
};

// Raids: events with their own maps, which begin anew each time.
class LibRaidsData final : public JsonRecord {
public:
    // What a reset of a grade adds to its generation, so that it gets other maps and levels.
    std::int32_t RaidGradeResetFactor() const { return resetFactor_; }
    const std::vector<LibRaid>& Raids() const { return raids_; }
    // These return null if there is none.
    const LibRaid* GetRaid(std::string_view id) const;
    const LibRaid* GetCurrentRaid(RaidTier tier, NetworkTime now) const;
    const LibRaidDifficultyInfo* GetDifficultyInfo(RaidDifficulty id) const { return difficulties_.Find(id); }
    const LibRaidWorlds* GetWorlds(RaidWorldsId id) const { return worlds_.Find(id); }
    const LibRaidLevels* GetLevels(RaidLevelsId id) const { return levels_.Find(id); }
    // Returns 0 if no level is required.
    std::int32_t GetRequiredAvatarLevel(RaidDifficulty difficulty, RaidTier tier) const;
    std::int32_t GetRequiredAvatarLevel(const LibRaidGrade& grade) const {
        return GetRequiredAvatarLevel(grade.requiredAvatarLevelDifficulty, grade.requiredAvatarLevelTier);
    }

private:
    void Fields(JsonFields& f) override;

    std::int32_t resetFactor_ = 0;
    std::vector<LibRaid> raids_;
    Engine::OrderedMap<RaidDifficulty, LibRaidDifficultyInfo> difficulties_;
    Engine::OrderedMap<RaidWorldsId, LibRaidWorlds> worlds_;
    Engine::OrderedMap<RaidLevelsId, LibRaidLevels> levels_;
};

}  // namespace Qarn::GameConfigs
