#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "cards/affinity/AffinityFactors.h"
#include "combat/BattleNumbers.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "levels/LevelData.h"

namespace Qarn {

class MapNodeProgress;

ENGINE_ENUM(BattleLocationType, std::int32_t, Test, Campaign, Invasion, Raid, ClanQuests, Assault)

// Where a battle is fought: its level, and what the game mode changes in it. Each mode is a class.
class BattleLocation {
public:
    virtual ~BattleLocation() = default;

    virtual BattleLocationType Type() const = 0;
    // Without extension: "level/first_steps".
    virtual const std::string& LevelFilePath() const = 0;
    // The difficulty at which the level's file is read. Raids and clan quests play all levels at Normal.
    virtual LevelDifficulty Difficulty() const = 0;

    // --- Changes of the level
    // These are added to the level's power level and difficulty rating.
    virtual std::int32_t PowerLevelAdjustment() const { return 0; }
    virtual std::int32_t GetDifficultyRatingAdjustment(const LevelData&) const { return 0; }
    // Seed of the waves of arena levels. If it is 0, they are different each time.
    virtual std::int32_t ArenaRngSeed() const { return 0; }
    // Level of the player's avatar. Arena levels leave out the bands of enemies that are meant for higher levels, and
    // beginners have more luck.
    virtual std::int32_t AvatarLevel() const;
    // These replace the level's own unless they are none.
    virtual std::optional<AffinityFactors> AffinityFactorsOverride() const { return std::nullopt; }
    virtual std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const { return std::nullopt; }
    virtual std::optional<BandSetupLevelData> BandSetupOverride() const { return std::nullopt; }

    // What crash reports say about the place, with keys such as "RaidBattleLocationRaidId".
    virtual Engine::OrderedMap<std::string, std::string> CrashReportValues() const;

    // What the player has done here before. Null if it isn't kept.
    virtual MapNodeProgress* GetMapNodeProgress() const { return nullptr; }

    // --- Costs and rewards
    virtual std::int32_t EnergyCost() const { return 0; }
    // Killed enemies give their mana times this ratio.
    virtual std::int32_t ManaNominator() const { return Constants::Mana::DEFAULT_MANA_NOMINATOR; }
    virtual std::int32_t ManaDenominator() const { return Constants::Mana::DEFAULT_MANA_DENOMINATOR; }
    virtual RewardItemList GetLevelRewards(const LevelData& level) const { return level.Reward(); }
    virtual std::int32_t GetRewardAvatarExperience(const LevelData& level) const { return level.AvatarXp(); }
    virtual std::int32_t GetRewardGold(const LevelData& level) const { return level.RewardGold(); }
};

}  // namespace Qarn
