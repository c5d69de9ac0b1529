/*
 * Ties a battle to one grade of an invasion and to the generation in which the player entered it.
 * Enter makes sure that the save has progress for the invasion and the grade before it builds the
 * location. From then on the location keeps no pointer to that progress: FindWorldProgress looks
 * it up by id and generation. The map's countdown compares the same generation with the current
 * one.
 */
#include "levels/locations/InvasionBattleLocation.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibInvasionsData.h"
#include "levels/locations/LevelDifficultyOf.h"
#include "map/InvasionManager.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

using GameConfigs::LibInvasion, GameConfigs::LibInvasionGrade;

// The pool is chosen once, here, and CardPoolsOverride hands out the same one for the life of the
// location, even when another generation begins meanwhile. The invasion and the grade are kept as
// references, so they must outlive the location.
InvasionBattleLocation::InvasionBattleLocation(const LibInvasion& invasion, const LibInvasionGrade& grade,
                                               std::int32_t generation)
    : BattleLocation(Qarn::WorldMapData::Get(grade.worldFilePath)),
      invasion_(invasion),
      grade_(grade),
      generation_(generation),
      cardPool_(SelectCardPool(invasion.cardPools, grade.useCardPool, generation, grade.difficulty, CardLibrary())) {}

std::shared_ptr<InvasionBattleLocation> InvasionBattleLocation::Enter(const LibInvasion& invasion,
                                                                      const LibInvasionGrade& grade) {
    // Read once and used both for a new progress entry and for the location, so that the two agree
    // and FindWorldProgress finds an entry that was just inserted.
    const std::int32_t generation = GameManager::Instance()->InvasionManager()->GetCurrentGeneration();
    InvasionsProgress& invasions = PlayerSave().GetInvasionsProgress();
    InvasionProgress* progress = invasions.GetInvasionProgress(invasion);
    if (!progress) progress = &invasions.InsertInvasionProgress(invasion.id, generation);
    // Inserts only what is missing, so that coming back to a grade keeps the levels won there.
    if (!progress->GetGradeProgress(grade.id)) progress->InsertGradeProgress(grade.id);
    return std::make_shared<InvasionBattleLocation>(invasion, grade, generation);
}

LevelDifficulty InvasionBattleLocation::Difficulty() const { return LevelDifficultyOf(grade_.difficulty); }

Engine::OrderedMap<std::string, std::string> InvasionBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    values.Add("InvasionBattleLocationInvasionId", std::string(Engine::Enum::Name(invasion_.id)));
    values.Add("InvasionBattleLocationInvasionGradeKey", std::string(Engine::Enum::Name(grade_.id)));
    return values;
}

// --- The map

// A battle that was begun in time counts, so this doesn't ask whether the invasion still runs.
WorldProgress* InvasionBattleLocation::FindWorldProgress() const {
    // Null if the save has no entry for the invasion, if the entry belongs to another generation,
    // or if it lacks the grade. A location of generation 5 finds nothing once the entry is of
    // generation 6.
    InvasionProgress* invasion = PlayerSave().GetInvasionsProgress().GetAllInvasionProgresses().Find(invasion_.id);
    const bool isSame = invasion && invasion->Generation() == generation_;
    InvasionGradeProgress* grade = isSame ? invasion->GetGradeProgress(grade_.id) : nullptr;
    return grade ? &grade->worldProgress : nullptr;
}

Engine::TextKey InvasionBattleLocation::MapTitle() const { return {invasion_.titleKey}; }

std::optional<MapGoal> InvasionBattleLocation::NextGoal() const {
    return MapGoal::Next(*WorldMapData(), *WorldProgress(), grade_.milestones, grade_.rewardPerfect);
}

std::optional<MapCountdown> InvasionBattleLocation::Countdown() const {
    const InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    // Without this comparison, a player who is still on the map of an earlier generation would be
    // shown the time left of the current one.
    const bool isOpen = invasions.GetCurrentGeneration() == generation_;
    return MapCountdown{.left = isOpen ? invasions.GetTimeLeftFromInvasion() : Engine::TimeSpan(),
                        .overTitle = {"UI_INVASIONLAYER_INVASION_OVER_TITLE"},
                        .overText = {"UI_INVASIONLAYER_INVASION_OVER_TEXT"}};
}

std::vector<QuestEvent> InvasionBattleLocation::CompletedGoals() const {
    // Looks only at the present state, so each call returns the event as long as the levels won
    // equal the levels of the map.
    if (WorldProgress()->GetNumberWonLevels() != WorldMapData()->GetNLevels()) return {};
    return {QuestEvent::InvasionComplete};
}

// --- The battle

std::optional<AffinityFactors> InvasionBattleLocation::AffinityFactorsOverride() const {
    return invasion_.GetAffinityFactorsOverride(generation_, grade_.id);
}

std::int32_t InvasionBattleLocation::EnergyCost() const { return WorldMapData()->EnergyCost(); }

}  // namespace Qarn
