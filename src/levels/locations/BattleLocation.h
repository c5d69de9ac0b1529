#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "cards/BattleDeckIndex.h"
#include "cards/CurrencyType.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/affinity/AffinityFactors.h"
#include "combat/BattleNumbers.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/templates/TextKey.h"
#include "levels/LevelData.h"
#include "levels/locations/MapCountdown.h"
#include "levels/locations/MapGoal.h"
#include "map/RaidIds.h"
#include "quests/QuestReport.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

class Card;
class WorldMapData;
struct MapNodeData;

ENGINE_ENUM(BattleLocationType, std::int32_t, Test, Campaign, Invasion, Raid, ClanQuests, Assault)
// What the stars of a result are for: a node of a map, or the clan's quests.
ENGINE_ENUM(StarType, std::int32_t, Star, ClanQuests)

// Where a battle is fought: its level, and what the game mode changes in it. Each mode is a class.
class BattleLocation {
public:
    virtual ~BattleLocation() = default;

    virtual BattleLocationType Type() const = 0;
    // Without extension: "level/first_steps".
    const std::string& LevelFilePath() const { return levelFilePath_; }
    // The difficulty at which the level's file is read. Raids and clan quests play all levels at Normal.
    virtual LevelDifficulty Difficulty() const = 0;

    // --- The place on a world map. Battles that are only tried out have none, and keep no stars.
    const Qarn::WorldMapData* WorldMapData() const { return map_; }
    const MapNodeData* MapNode() const { return mapNode_; }
    // Chooses a level of the map.
    virtual void SetMapNode(const MapNodeData& node);
    // What the player has done on the map, and at the node. Both are in the save, which a new login replaces: don't
    // keep them. Null without a map.
    Qarn::WorldProgress* WorldProgress() const;
    MapNodeProgress* GetMapNodeProgress() const;

    // --- What the map says about the mode
    virtual Engine::TextKey MapTitle() const { return {}; }
    virtual std::optional<MapGoal> NextGoal() const { return std::nullopt; }
    // None for maps that stay.
    virtual std::optional<MapCountdown> Countdown() const { return std::nullopt; }
    // Whether a battle can begin now. Those of an event can't once it is over.
    bool IsOpen() const;
    // What the player has achieved on the whole map, for quests that count it.
    virtual std::vector<QuestEvent> CompletedGoals() const { return {}; }
    // No value for a battle that isn't part of a raid.
    virtual std::optional<Qarn::RaidGradeKey> RaidGrade() const { return std::nullopt; }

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

    // A card that the player has in this battle, without a choice and without owning it.
    virtual std::optional<Card> LentCard() const;

    // The saved deck with which a battle on auto-play begins.
    Qarn::BattleDeckIndex BattleDeckIndex() const { return battleDeckIndex_; }
    void SetBattleDeckIndex(Qarn::BattleDeckIndex index) { battleDeckIndex_ = index; }

    // --- Costs and rewards
    virtual std::int32_t EnergyCost() const { return 0; }
    virtual CurrencyType EntryCurrency() const { return CurrencyType::Energy; }  // in which the cost is paid
    // Killed enemies give their mana times this ratio.
    virtual std::int32_t ManaNominator() const { return Constants::Mana::DEFAULT_MANA_NOMINATOR; }
    virtual std::int32_t ManaDenominator() const { return Constants::Mana::DEFAULT_MANA_DENOMINATOR; }
    virtual Qarn::StarType StarType() const { return Qarn::StarType::Star; }
    // One reward for each star.
    virtual RewardItemList GetLevelRewards(const LevelData& level) const { return level.Reward(); }
    virtual std::int32_t GetRewardAvatarExperience(const LevelData& level) const { return level.AvatarXp(); }
    virtual std::int32_t GetRewardGold(const LevelData& level) const { return level.RewardGold(); }
    // Comes with each star that the player earns for the first time, besides the reward for that star.
    virtual std::optional<RewardItem> RewardPerNewStar() const { return std::nullopt; }

protected:
    explicit BattleLocation(std::string levelFilePath) : levelFilePath_(std::move(levelFilePath)) {}
    // The player chooses the level on the map.
    explicit BattleLocation(const Qarn::WorldMapData& map) : map_(&map) {}

    virtual std::string LevelFilePathOf(const MapNodeData& node) const;
    // Returns null if the save doesn't have the progress any more, because the event is over.
    virtual Qarn::WorldProgress* FindWorldProgress() const { return nullptr; }

private:
    std::string levelFilePath_;
    const Qarn::WorldMapData* const map_ = nullptr;
    const MapNodeData* mapNode_ = nullptr;
    mutable Qarn::WorldProgress forgotten_{[] {}};  // stands for progress that the save doesn't have any more
    Qarn::BattleDeckIndex battleDeckIndex_ = Qarn::BattleDeckIndex::Neutral;
};

}  // namespace Qarn
