/*
 * Ties a battle to one play of an assault grade, given by event generation, daily generation and
 * reset count. These three find the progress in the save, while a single number derived from the
 * last two picks the map, level files and level rewards. Enter prepares the save and builds the
 * object from the current state; after that the play is fixed, and Countdown compares it with the
 * running event to tell whether it is still open. Amounts set per node are looked up by the chosen
 * node's tag.
 */
#include "levels/locations/AssaultBattleLocation.h"

#include <algorithm>

#include "cards/Card.h"
#include "cards/ShardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibAssaultsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/CardPools.h"
#include "levels/locations/LevelDifficultyOf.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

using GameConfigs::LibAssault, GameConfigs::LibAssaultGrade;

namespace {

// Resets shift the generation by a configured factor, so a grade begun anew gets another number on
// the same day. With a factor of 1000, day 120 gives 120 at first and 2120 after two resets.
std::int32_t ActiveGenerationOf(const AssaultBattleLocation::Play& play) {
    const auto& assaults = Configuration().AssaultsData();
    return play.dailyGeneration + play.resetCount * assaults.AssaultGradeResetFactor();
}

// The configuration has a number for each node of a map. Before one is chosen, that of the first counts.
std::int32_t ForNode(const std::vector<std::int32_t>& numbers, const MapNodeData* node) {
    // Tags count from 1 and the list from 0, so tag 3 reads the entry at index 2. A list that is
    // too short makes at() throw.
    return numbers.at(node ? node->tag - 1 : 0);
}

}  // namespace

// The base class is built before the fields, so it has to compute the generation itself instead of
// using activeGeneration_. The card pool reads grade_, which must therefore stay declared above
// cardPool_. The assault and its grade are kept as references and must outlive this object.
AssaultBattleLocation::AssaultBattleLocation(const LibAssault& assault, AssaultGradeId gradeId, const Play& play)
    : BattleLocation(Qarn::WorldMapData::Get(
          assault.GetWorldForGeneration(ActiveGenerationOf(play), assault.grades.At(gradeId).worldOffset)
              .worldFilePath)),
      assault_(assault),
      grade_(assault.grades.At(gradeId)),
      play_(play),
      activeGeneration_(ActiveGenerationOf(play)),
      affinityFactors_(LibAssault::GetAffinityFactorsOverride(play.affinity, gradeId)),
      cardPool_(SelectCardPool(assault.cardPools, grade_.useCardPool, play.eventGeneration, grade_.campaignDifficulty,
                               CardLibrary())) {}

std::shared_ptr<AssaultBattleLocation> AssaultBattleLocation::Enter(const LibAssault& assault, AssaultGradeId gradeId) {
    const AssaultManager& events = Assaults();
    const std::int32_t generation = events.GetCurrentEventGeneration();
    AssaultDailyProgress& day = PlayerSave().GetAssaultsProgress().BeginDay(assault);
    // FindWorldProgress only looks progress up and never creates it. Without this entry the map
    // would count as closed in Countdown, and its stars would not reach the save.
    if (!day.GetCurrentGradeProgress(gradeId)) day.InsertGradeProgress(gradeId);
    return std::make_shared<AssaultBattleLocation>(
        assault, gradeId,
        Play{generation, day.DailyGeneration(), day.CountResets(gradeId), events.GetCurrentAffinity()});
}

std::string AssaultBattleLocation::LevelFilePathOf(const MapNodeData& node) const {
    return assault_.GetLevelFilePathForGeneration(activeGeneration_, grade_, node.tag);
}

Engine::OrderedMap<std::string, std::string> AssaultBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    values.Add("AssaultBattleLocationAssaultGeneration", std::to_string(activeGeneration_));
    values.Add("AssaultBattleLocationAssaultId", std::string(Engine::Enum::Name(assault_.id)));
    values.Add("AssaultBattleLocationAssaultGradeId", std::string(Engine::Enum::Name(grade_.id)));
    return values;
}

// --- The map

WorldProgress* AssaultBattleLocation::FindWorldProgress() const {
    // Each step may find nothing: the event, the day, or the grade with this reset count. The keys
    // come from the stored play, not from the current event, so an old location can't write into
    // the progress of a newer one.
    AssaultProgress* event = PlayerSave().GetAssaultsProgress().GetAssaultProgress(assault_.id, play_.eventGeneration);
    AssaultDailyProgress* day = event ? event->GetDailyProgress(play_.dailyGeneration) : nullptr;
    AssaultGradeProgress* grade = day ? day->GetGradeProgress(grade_.id, play_.resetCount) : nullptr;
    return grade ? &grade->worldProgress : nullptr;
}

Engine::TextKey AssaultBattleLocation::MapTitle() const { return {assault_.titleKey}; }

std::optional<MapGoal> AssaultBattleLocation::NextGoal() const {
    AssaultManager& events = Assaults();
    if (!events.GetActiveAssault()) return std::nullopt;
    constexpr float SmallestProgress = 0.05f;  // so that it is seen
    const std::int32_t shards = ShardUtils::GetShardCount(grade_.rewardCard.rarity);
    const std::int32_t needed = events.GetCurrentShardData().forgeCost;
    // The maximum avoids a division by zero if the forge cost is 0.
    const float progress = static_cast<float>(shards) / static_cast<float>(std::max(needed, 1));
    return MapGoal{.title = {"UI_MAPSCENELAYER_MILESTONE_PROGRESS"},
                   .reward = {RewardItemType::CARD, 1, grade_.rewardCard},
                   .progress = shards > 0 ? std::clamp(progress, SmallestProgress, 1.0f) : 0,
                   .progressText = Brimwick::LocTextConfig{"UI_FUSEEVOLVECARDUPGRADELAYER_XP_BAR", {shards, needed}}};
}

std::optional<MapCountdown> AssaultBattleLocation::Countdown() const {
    const GameConfigs::NetworkTime now = ServerTime();
    // Until the server time is known there is no countdown, and IsOpen takes that as no time
    // limit.
    if (!now) return std::nullopt;
    const AssaultManager& events = Assaults();
    // After a reset, the grade has another map.
    const bool isOpen = events.GetCurrentEventGeneration() == play_.eventGeneration &&
                        assault_.scheduler.GetCurrentGeneration(now) == play_.dailyGeneration && FindWorldProgress();
    // The day or the whole event may end first, so the shorter time counts. A closed map gets zero
    // time left rather than no countdown, because IsOpen needs the zero to refuse a battle.
    return MapCountdown{.left = isOpen ? std::min(events.GetTimeLeftFromAssault(), assault_.scheduler.GetTimeLeft(now))
                                       : Engine::TimeSpan(),
                        .text = {"UI_RAID_TIME_LEFT"},
                        .overTitle = {"UI_DAILY_ASSAULT_OVER_TITLE"},
                        .overText = {"UI_DAILY_ASSAULT_OVER_INFO"}};
}

// --- The battle

LevelDifficulty AssaultBattleLocation::Difficulty() const { return LevelDifficultyOf(grade_.campaignDifficulty); }

std::int32_t AssaultBattleLocation::PowerLevelAdjustment() const {
    return ForNode(grade_.powerLevelAdjustment, MapNode());
}

// Battles of a grade ask for slightly different decks.
std::int32_t AssaultBattleLocation::GetDifficultyRatingAdjustment(const LevelData& level) const {
    constexpr std::int32_t Spread = 32;
    // The remainder, less half the spread, shifts the rating by -16 to 15. Level id 100 at node 3
    // gives 103 % 32 = 7, so -9 is added to the configured number. It depends on level and node
    // alone and is thus the same at each try. A node must have been chosen.
    return ForNode(grade_.difficultyRatingAdjustment, MapNode()) + (level.LevelId() + MapNode()->tag) % Spread -
           Spread / 2;
}

std::optional<BandSetupLevelData> AssaultBattleLocation::BandSetupOverride() const {
    // The event's affinity picks the bands. If the assault lists none for it, the level keeps its
    // own.
    const std::vector<std::string>* bands = assault_.bands.Find(play_.affinity);
    if (!bands) return std::nullopt;
    return BandSetupLevelData{.weight = 1, .bandFileNames = *bands};
}

std::optional<Card> AssaultBattleLocation::LentCard() const {
    const auto* descriptor = CardLibrary().GetCardDescriptor(grade_.rewardCard);
    // ForNode would fall back to the first node's score, but no card is lent before a node is
    // chosen.
    if (!descriptor || !MapNode()) return std::nullopt;
    return ShardUtils::AdjustShardCard(Card(*descriptor), ForNode(grade_.lockedCardScore, MapNode()));
}

std::int32_t AssaultBattleLocation::EnergyCost() const { return WorldMapData()->EnergyCost(); }

RewardItemList AssaultBattleLocation::GetLevelRewards(const LevelData&) const {
    // Needs a chosen node, unlike the adjustments that go through ForNode.
    return grade_.GetLevelRewardsForGeneration(activeGeneration_, MapNode()->tag);
}

std::int32_t AssaultBattleLocation::GetRewardAvatarExperience(const LevelData&) const { return grade_.levelAvatarXp; }

std::int32_t AssaultBattleLocation::GetRewardGold(const LevelData&) const { return grade_.levelRewardGold; }

std::optional<RewardItem> AssaultBattleLocation::RewardPerNewStar() const {
    // The rarity of the grade's card decides which shard material is given, and the grade how
    // many.
    return RewardItem{RewardItemType::MATERIAL, grade_.shardsPerStar,
                      ShardUtils::GetShardMaterialId(grade_.rewardCard.rarity)};
}

}  // namespace Qarn
