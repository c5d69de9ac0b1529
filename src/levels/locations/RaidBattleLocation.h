#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "levels/locations/BattleLocation.h"
#include "map/RaidIds.h"

namespace Qarn {

namespace GameConfigs {
struct LibRaid;
struct LibRaidGrade;
struct LibRaidWorld;
}  // namespace GameConfigs

// A battle of a raid. Each grade of the raid has its own map, on which the player chooses it.
class RaidBattleLocation final : public BattleLocation {
public:
    // Each reset of the grade leads to another map with other battles.
    RaidBattleLocation(const GameConfigs::LibRaid& raid, RaidGradeKey gradeKey, std::int32_t generation,
                       std::int32_t resetCount = 0);
    // Leads the player to the map of a grade of the raid that runs now. What is left of an earlier one is over.
    static std::shared_ptr<RaidBattleLocation> Enter(const GameConfigs::LibRaid& raid, RaidGradeKey gradeKey);

    const GameConfigs::LibRaid& Raid() const { return raid_; }
    // Chooses map, levels, waves and rewards. They are the same for all players.
    std::int32_t ActiveGeneration() const { return activeGeneration_; }

    BattleLocationType Type() const override { return BattleLocationType::Raid; }
    LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;

    Engine::TextKey MapTitle() const override;
    std::optional<MapGoal> NextGoal() const override;
    std::optional<MapCountdown> Countdown() const override;
    std::vector<QuestEvent> CompletedGoals() const override;
    std::optional<RaidGradeKey> RaidGrade() const override { return gradeKey_; }

    std::int32_t PowerLevelAdjustment() const override;
    std::int32_t GetDifficultyRatingAdjustment(const LevelData& level) const override;
    std::int32_t ArenaRngSeed() const override { return activeGeneration_; }
    std::optional<AffinityFactors> AffinityFactorsOverride() const override { return AffinityFactors(); }
    // Each raid has enemies of its own, and a boss in the last battle.
    std::optional<BandSetupLevelData> BandSetupOverride() const override;

    std::int32_t EnergyCost() const override;
    RewardItemList GetLevelRewards(const LevelData& level) const override;
    std::int32_t GetRewardAvatarExperience(const LevelData& level) const override;
    std::int32_t GetRewardGold(const LevelData& level) const override;

protected:
    std::string LevelFilePathOf(const MapNodeData& node) const override;
    Qarn::WorldProgress* FindWorldProgress() const override;

private:
    const GameConfigs::LibRaidWorld& World() const;

    const GameConfigs::LibRaid& raid_;
    const GameConfigs::LibRaidGrade& grade_;
    const RaidGradeKey gradeKey_;
    const std::int32_t generation_, resetCount_, activeGeneration_;
};

}  // namespace Qarn
