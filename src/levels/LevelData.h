#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/CardGroup.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/rewards/RewardItem.h"
#include "data/rowformat/RowKeywords.h"
#include "engine/base/Color.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "levels/AutoPickLevelInfo.h"
#include "levels/BattleWaveData.h"
#include "levels/LevelLook.h"
#include "levels/TriggerLevelData.h"
#include "levels/actions/BattleAction.h"
#include "levels/geometry/CollisionMapLevelData.h"
#include "levels/geometry/GraphLevelData.h"
#include "levels/geometry/Pathway.h"
#include "levels/geometry/WallgraphLevelData.h"
#include "levels/waves/ArenaLevelData.h"
#include "levels/waves/BandManager.h"
#include "map/LevelDifficulty.h"
#include "map/LevelItems.h"

namespace Qarn {

class BattleLocation;

// Who asks for a level.
enum class LevelDataLoadMode { MiniMap, LevelPreparationPopup, Battle };

// A level: its map, its enemies, its script, its look and its rewards. LevelDataLoader reads levels and gives each
// battle a copy. content/level/README.md describes the files.
class LevelData final : public IZothgridRowParser {
public:
    // What a file leaves to chance depends on its path and difficulty only, so that all players get the same level.
    LevelData(std::string_view path, LevelDifficulty difficulty);

    void Parse(RowParams row) override;
    // Has to be called once all rows are read.
    void PostprocessParse();
    // Returns a copy for a battle, which may change it.
    std::unique_ptr<LevelData> FightClone() const;
    // Makes the changes of the game mode.
    void ModifyByAdjustment(const BattleLocation& location, LevelDataLoadMode mode);

    // --- Numbers, which depend on the difficulty
    LevelDifficulty Difficulty() const { return difficulty_; }
    std::int32_t LevelId() const { return levelId_; }
    // How hard the level is, compared with the score of a deck.
    std::int32_t DifficultyRating() const { return Reduced(difficultyRating_); }
    // How strong the enemies are.
    std::int32_t PowerLevel() const { return Reduced(powerLevel_); }
    std::int32_t PowerLevelOriginal() const { return powerLevel_; }
    // Players can make the enemies weaker for one battle. Returns whether this changed anything.
    bool ReduceEnemyStrength(bool reduce);
    bool HasReducedEnemyStrength() const { return hasReducedEnemyStrength_; }
    std::int32_t Mana() const { return mana_; }      // when the battle begins
    std::int32_t Hearts() const { return hearts_; }  // lives of the player
    const RewardItemList& Reward() const { return reward_; }
    std::int32_t RewardGold() const { return rewardGold_; }
    std::int32_t AvatarXp() const { return avatarXp_; }

    // --- Enemies
    // Those of an endless battle are made up one by one: WaveController knows them.
    const std::vector<BattleWaveData>& Waves() const { return waves_; }
    // How many enemies of each type come in the waves, by the script, and are on the map from the start. Of those who
    // can come in an endless battle there is one each.
    Engine::OrderedMap<const UnitType*, std::int32_t> GetEnemyListing() const;
    // Whether enemies that the player hasn't met yet are explained.
    bool ShowNewUnitInfo() const { return showNewUnitInfo_; }

    // --- Arena levels, whose waves are made up when a battle begins
    bool IsArena() const { return arena_.activated; }
    // Whether waves come until the player has no lives left.
    bool IsEndless() const { return arena_.isEndless; }
    const ArenaLevelData& Arena() const { return arena_; }
    const std::vector<BandSetupLevelData>& BandSetups() const { return bandSetups_; }
    // Replaces the waves of an arena level by new ones, for example when its battle is restarted. Other levels and
    // those without paths keep their waves.
    void GenerateArenaWaves(const BattleLocation& location, LevelDataLoadMode mode);
    // Returns a wave of an endless battle, in which each is stronger than the last. The first has the number 1. It is
    // empty unless the level is an arena that was loaded for a battle.
    BattleWaveData GenerateBattleWave(std::int32_t waveNumber, std::int32_t seed) const;
    // Nodes of the walk graph that replace those of the waves.
    const std::optional<std::vector<std::int32_t>>& ArenaWaveIndicators() const { return arenaWaveIndicators_; }
    const std::optional<std::vector<std::int32_t>>& ArenaDefendIndicators() const { return arenaDefendIndicators_; }

    // --- Cards
    const AutoPickLevelInfo& AutoPickInfo() const { return autoPickInfo_; }
    const Qarn::AffinityFactors& AffinityFactors() const { return autoPickInfo_.affinityFactors; }
    bool IsCardGroupProhibited(CardGroup group) const;
    // Whether players can't see the power level and the number of waves before the battle.
    bool ProhibitScouts() const { return prohibitScouts_; }
    // If there is a card pool, decks may only contain its cards.
    const std::vector<FuseEvolveCardIdent>& CardPool() const { return cardPool_; }
    bool HasCardPool() const { return !cardPool_.empty(); }
    bool HasCardInCardPool(const FuseEvolveCardIdent& card) const;

    // --- Map
    float Scale() const { return scale_; }         // size of a unit of the map on the screen
    std::int32_t UnitZ() const { return unitZ_; }  // the layer of units; items below it are ground
    const LevelItemsData& Items() const { return items_; }
    const GraphLevelData& Graph() const { return graph_; }
    const WallgraphLevelData& Wallgraph() const { return wallgraph_; }  // which blocks lines of sight
    const CollisionMapLevelData& CollisionMap() const { return collisionMap_; }
    CollisionMapLevelData& CollisionMap() { return collisionMap_; }
    const std::vector<std::shared_ptr<const Pathway>>& Paths() const { return paths_; }
    // Returns the path of a key such as "0_4", which is built if the level doesn't have it yet. Null, and logged, if
    // the graph has no such path.
    const Pathway* GetPathway(std::string_view key);
    // Whether enemies come on the pathway, and all of them fly.
    bool IsFlyingLane(const Pathway& path) const;
    // The player's hero starts at the first of these nodes.
    const std::vector<std::int32_t>& AvatarNodes() const { return avatarNodes_; }
    std::int32_t AvatarTag() const { return avatarTag_; }

    // --- Script
    const std::vector<std::shared_ptr<BattleAction>>& Actions() const { return actions_; }
    const std::vector<TriggerLevelData>& Triggers() const { return triggers_; }
    bool CutScene() const { return cutScene_; }  // whether the player only watches
    std::vector<const LevelItemMarker*> GetMarkersWithTags(const Engine::OrderedSet<std::int32_t>& tags) const;
    // Null if no marker has one of the tags.
    const LevelItemMarker* GetRandomMarkerWithTags(const Engine::OrderedSet<std::int32_t>& tags,
                                                   Engine::Random& random) const;

    // --- Look and sound
    const std::string& TitleKey() const { return titleKey_; }
    const std::vector<std::string>& Sheets() const { return sheets_; }  // names of the sprite sheets
    std::int32_t MusicId() const { return musicId_; }
    const std::optional<TimeLevelData>& Time() const { return time_; }
    const std::optional<ToneLevelData>& Tone() const { return tone_; }
    const std::optional<RainLevelData>& Rain() const { return rain_; }
    const std::optional<BackgroundLevelData>& Background() const { return background_; }
    const std::optional<RoadLevelData>& Road() const { return road_; }
    const NightLevelData& Night() const { return night_; }
    const NightFactorLevelData& NightFactor() const { return nightFactor_; }
    const Engine::Color& Shadow() const { return shadow_; }
    // The color in which shadows are drawn. The ground can always be seen through it.
    Engine::Color ShadowColor() const;
    const Engine::Color& PathFootmark() const { return pathFootmark_; }  // of the marks that show the way of a wave

    float Luck() const { return luck_; }  // of the player, in all that chance decides in the battle

private:
    LevelData(const LevelData&) = default;

    static const RowKeywords<LevelData>& Keywords();
    static const RowKeywords<LevelData>& DifficultyKeywords();
    void ReadGroup(RowReader& row);
    void ReadBandSetup(RowReader& row);
    void RemoveUnknownNodes(std::vector<std::int32_t>& nodes, std::string_view owner) const;
    std::int32_t Reduced(std::int32_t strength) const;
    // Paths that a battle added don't count, so that the waves are the same when it is restarted.
    BandManager::Paths PathsOfArenaWaves() const { return BandManager::Paths(paths_).first(pathsOfFile_); }

    LevelDifficulty difficulty_;
    std::int32_t levelId_ = 0;
    std::int32_t difficultyRating_ = 0, powerLevel_ = 0;
    bool hasReducedEnemyStrength_ = false;
    std::int32_t mana_ = 0, hearts_ = 0;
    RewardItemList reward_;
    std::int32_t rewardGold_ = 0, avatarXp_ = 0;

    std::vector<BattleWaveData> waves_;
    bool showNewUnitInfo_ = true;
    ArenaLevelData arena_;
    std::vector<BandSetupLevelData> bandSetups_;
    std::optional<BandManager> bandManager_;  // only in levels that were loaded for a battle, and in endless ones
    std::optional<std::vector<std::int32_t>> arenaWaveIndicators_, arenaDefendIndicators_;

    AutoPickLevelInfo autoPickInfo_;
    bool prohibitScouts_ = false;
    std::vector<FuseEvolveCardIdent> cardPool_;

    float scale_ = 1;
    std::int32_t unitZ_ = 0;
    LevelItemsData items_;
    GraphLevelData graph_;
    WallgraphLevelData wallgraph_;
    CollisionMapLevelData collisionMap_;
    std::vector<std::shared_ptr<const Pathway>> paths_;
    std::size_t pathsOfFile_ = 0;  // the number of paths before a battle added some
    std::vector<std::int32_t> avatarNodes_;
    std::int32_t avatarTag_ = 0;

    std::vector<std::shared_ptr<BattleAction>> actions_;
    std::vector<TriggerLevelData> triggers_;
    bool cutScene_ = false;

    std::string titleKey_;
    std::vector<std::string> sheets_;
    std::int32_t musicId_ = 0;
    std::optional<TimeLevelData> time_;
    std::optional<ToneLevelData> tone_;
    std::optional<RainLevelData> rain_;
    std::optional<BackgroundLevelData> background_;
    std::optional<RoadLevelData> road_;
    NightLevelData night_;
    NightFactorLevelData nightFactor_;
    Engine::Color shadow_{0, 0, 0, 0}, pathFootmark_{0, 0, 0, 80 / 255.0f};

    float luck_ = 0;

    // --- Only used while the file is read
    Engine::Random random_;
    std::vector<float> groupFactors_;  // by how much higher difficulties enlarge the groups, which take turns
    std::size_t nextGroupFactor_ = 0;
};

}  // namespace Qarn
