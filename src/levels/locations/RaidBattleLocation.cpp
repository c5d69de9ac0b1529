/*
 * Ties a battle to one grade of a raid, to the generation of its saved progress and to the number
 * of times the grade was reset. Generation and resets are combined into the active generation,
 * which picks the world, the level files and the level rewards. The two separate numbers serve to
 * recognise the progress in the save. Enter finds or creates that progress and passes its numbers
 * on, and FindWorldProgress later returns it only while both still match.
 */
#include "levels/locations/RaidBattleLocation.h"

#include <algorithm>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "map/WorldMapPathFindingMechanism.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

using GameConfigs::LibRaid, GameConfigs::LibRaidGrade, GameConfigs::LibRaidWorld;

namespace {

// Each reset moves the grade on by a fixed number of generations. With a factor of 100, generation
// 7 stays 7 without resets and becomes 207 after two.
std::int32_t ActiveGenerationOf(std::int32_t generation, std::int32_t resetCount) {
    return generation + resetCount * Configuration().RaidsData().RaidGradeResetFactor();
}

const LibRaidWorld& WorldOf(const LibRaid& raid, const LibRaidGrade& grade, std::int32_t activeGeneration) {
    return raid.GetWorldForGeneration(Configuration().RaidsData(), activeGeneration, grade.worldOffset);
}

}  // namespace

// The base class needs the path of the map before the members of this class are set, so the grade
// and the active generation are worked out from the parameters here and stored afterwards.
RaidBattleLocation::RaidBattleLocation(const LibRaid& raid, RaidGradeKey gradeKey, std::int32_t generation,
                                       std::int32_t resetCount)
    : BattleLocation(Qarn::WorldMapData::Get(
          WorldOf(raid, raid.grades.At(gradeKey), ActiveGenerationOf(generation, resetCount)).worldFilePath)),
      raid_(raid),
      grade_(raid.grades.At(gradeKey)),
      gradeKey_(gradeKey),
      generation_(generation),
      resetCount_(resetCount),
      activeGeneration_(ActiveGenerationOf(generation, resetCount)) {}

std::shared_ptr<RaidBattleLocation> RaidBattleLocation::Enter(const LibRaid& raid, RaidGradeKey gradeKey) {
    RaidsProgress& raids = PlayerSave().GetRaidsProgress();
    RaidProgress* progress = raids.GetCurrentRaidProgress(raid);
    if (!progress) {
        progress = &raids.InsertRaidProgress(raid.id, raid.scheduler.GetCurrentGeneration(ServerTime()));
    }
    RaidGradeProgress* grade = progress->GetGradeProgress(gradeKey);
    if (!grade) grade = &progress->InsertGradeProgress(gradeKey);
    // Both numbers come from the progress itself rather than from the clock, so that
    // FindWorldProgress matches it at once. An entry that was there already keeps its resets, and
    // so leads to the map they chose.
    return std::make_shared<RaidBattleLocation>(raid, gradeKey, progress->Generation(), grade->ResetCount());
}

const LibRaidWorld& RaidBattleLocation::World() const { return WorldOf(raid_, grade_, activeGeneration_); }

std::string RaidBattleLocation::LevelFilePathOf(const MapNodeData& node) const {
    return raid_.GetLevelFilePathForGeneration(Configuration().RaidsData(), activeGeneration_, grade_, node.tag);
}

Engine::OrderedMap<std::string, std::string> RaidBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    // Reports the active generation, since that is the one that decides which map and levels were
    // in use.
    values.Add("RaidBattleLocationRaidGeneration", std::to_string(activeGeneration_));
    values.Add("RaidBattleLocationRaidId", raid_.id);
    values.Add("RaidBattleLocationRaidGradeKey", std::string(Engine::Enum::Name(gradeKey_)));
    return values;
}

// --- The map

WorldProgress* RaidBattleLocation::FindWorldProgress() const {
    RaidProgress* raid = PlayerSave().GetRaidsProgress().GetRaidProgress(raid_.id);
    RaidGradeProgress* grade = raid && raid->Generation() == generation_ ? raid->GetGradeProgress(gradeKey_) : nullptr;
    // After a reset the saved count is higher than the one kept here, so the old location gets
    // null instead of the progress of the new map. Countdown relies on this to close the map.
    return grade && grade->ResetCount() == resetCount_ ? &grade->worldProgress : nullptr;
}

Engine::TextKey RaidBattleLocation::MapTitle() const { return {raid_.titleKey}; }

std::optional<MapGoal> RaidBattleLocation::NextGoal() const {
    // The type needs its namespace here, because the inherited method of the same name hides it.
    const Qarn::WorldMapData& map = *WorldMapData();
    // The whole map counts as a single milestone, from the root to the completion node. The last
    // argument is false, as it is in MapGoal::Next for a milestone that starts at the root.
    const float progress = WorldMapPathFindingMechanism::CalculateMilestoneProgressRatio(
        map, *WorldProgress(), map.RootMapNodeTag(), World().completionMapNodeTag, false);
    return MapGoal{.title = {"UI_MAPSCENELAYER_MILESTONE_PROGRESS"},
                   .reward = grade_.reward,
                   .progress = std::clamp(progress, 0.0f, 1.0f)};
}

std::optional<MapCountdown> RaidBattleLocation::Countdown() const {
    const GameConfigs::NetworkTime now = ServerTime();
    // While the server's time is unknown there is no countdown, so the raid isn't declared over by
    // mistake.
    if (!now) return std::nullopt;
    // After a reset, the grade has another map.
    const bool isOpen = raid_.scheduler.GetCurrentGeneration(now) == generation_ && FindWorldProgress();
    return MapCountdown{.left = isOpen ? raid_.scheduler.GetTimeLeft(now) : Engine::TimeSpan(),
                        .text = {"UI_MAPSCENELAYER_RAID_TIME_LEFT"},
                        .overTitle = {"UI_MAPSCENELAYER_RAID_OVER_TITLE"},
                        .overText = {"UI_MAPSCENELAYER_RAID_OVER_TEXT"}};
}

std::vector<QuestEvent> RaidBattleLocation::CompletedGoals() const {
    std::vector<QuestEvent> goals;
    // The two goals are checked independently, so one battle can complete both: the first asks for
    // wins, the second for every star of the map.
    if (WorldProgress()->GetNumberWonLevels() == WorldMapData()->GetNRaidLevels()) {
        goals.push_back(QuestEvent::RaidComplete);
    }
    if (WorldProgress()->GetTotalStar() == WorldMapData()->GetMaxStars()) goals.push_back(QuestEvent::RaidPerfect);
    return goals;
}

// --- The battle

std::int32_t RaidBattleLocation::PowerLevelAdjustment() const {
    const auto* difficulty = Configuration().RaidsData().GetDifficultyInfo(grade_.powerLevelAdjustmentDifficulty);
    // A difficulty without an entry leaves the power level as it is.
    return difficulty ? difficulty->powerLevelAdjustment : 0;
}

// Battles of a grade ask for slightly different decks.
std::int32_t RaidBattleLocation::GetDifficultyRatingAdjustment(const LevelData& level) const {
    constexpr std::int32_t Spread = 32;
    // Depends only on the level and its node, so a battle asks for the same each time. For level
    // 1000 at node 7, 1007 % 32 is 15, and less 16 that makes -1. For sums that aren't negative,
    // the shift lies between -16 and 15.
    return grade_.difficultyRatingAdjustment + (level.LevelId() + MapNode()->tag) % Spread - Spread / 2;
}

std::optional<BandSetupLevelData> RaidBattleLocation::BandSetupOverride() const {
    // Without a chosen node the battle doesn't count as the last, and the ordinary bands are used.
    const bool isLast = MapNode() && MapNode()->tag == World().completionMapNodeTag;
    const std::vector<std::string>& bands = isLast ? raid_.lastBands : raid_.bands;
    if (bands.empty()) return std::nullopt;
    return BandSetupLevelData{.weight = 1, .bandFileNames = bands};
}

std::int32_t RaidBattleLocation::EnergyCost() const { return grade_.levelEnergyCost; }

RewardItemList RaidBattleLocation::GetLevelRewards(const LevelData&) const {
    // The node's tag picks the rewards, so a node must have been chosen by now.
    return grade_.GetLevelRewardsForGeneration(activeGeneration_, MapNode()->tag);
}

std::int32_t RaidBattleLocation::GetRewardAvatarExperience(const LevelData&) const { return grade_.levelAvatarXp; }

std::int32_t RaidBattleLocation::GetRewardGold(const LevelData&) const { return grade_.levelRewardGold; }

}  // namespace Qarn
