#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "levels/locations/BattleLocation.h"
#include "map/AssaultId.h"

namespace Qarn {

namespace GameConfigs {
struct LibAssault;
struct LibAssaultGrade;
}  // namespace GameConfigs

// A battle of an assault. Each day of the event brings another map for each grade, on which the player chooses it.
class AssaultBattleLocation final : public BattleLocation {
public:
    // One of the times that the player has begun a grade. A reset begins it anew on the same day.
    struct Play {
        std::int32_t eventGeneration = 0, dailyGeneration = 0, resetCount = 0;
        AffinityDomain affinity = AffinityDomain::Neutral;  // of the event
    };

    AssaultBattleLocation(const GameConfigs::LibAssault& assault, AssaultGradeId gradeId, const Play& play);
    // Leads the player to today's map of a grade of the assault that runs now. To be called only while it is open.
    static std::shared_ptr<AssaultBattleLocation> Enter(const GameConfigs::LibAssault& assault, AssaultGradeId gradeId);

    const GameConfigs::LibAssault& Assault() const { return assault_; }
    const GameConfigs::LibAssaultGrade& AssaultGrade() const { return grade_; }

    BattleLocationType Type() const override { return BattleLocationType::Assault; }
    LevelDifficulty Difficulty() const override;
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;

    Engine::TextKey MapTitle() const override;
    // The card that the player can forge.
    std::optional<MapGoal> NextGoal() const override;
    std::optional<MapCountdown> Countdown() const override;

    std::int32_t PowerLevelAdjustment() const override;
    std::int32_t GetDifficultyRatingAdjustment(const LevelData& level) const override;
    std::int32_t ArenaRngSeed() const override { return activeGeneration_; }
    std::optional<AffinityFactors> AffinityFactorsOverride() const override { return affinityFactors_; }
    std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const override { return cardPool_; }
    std::optional<BandSetupLevelData> BandSetupOverride() const override;
    std::optional<Card> LentCard() const override;

    std::int32_t EnergyCost() const override;
    RewardItemList GetLevelRewards(const LevelData& level) const override;
    std::int32_t GetRewardAvatarExperience(const LevelData& level) const override;
    std::int32_t GetRewardGold(const LevelData& level) const override;
    // Shards of the grade's card.
    std::optional<RewardItem> RewardPerNewStar() const override;

protected:
    std::string LevelFilePathOf(const MapNodeData& node) const override;
    Qarn::WorldProgress* FindWorldProgress() const override;

private:
    const GameConfigs::LibAssault& assault_;
    const GameConfigs::LibAssaultGrade& grade_;
    const Play play_;
    // Chooses map, levels, waves and rewards. They are the same for all players.
    const std::int32_t activeGeneration_;
    const AffinityFactors affinityFactors_;
    const std::optional<std::vector<FuseEvolveCardIdent>> cardPool_;
};

}  // namespace Qarn
