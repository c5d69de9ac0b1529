/*
 * Puts a player into the state after winning, without playing a battle: it writes stars straight
 * into the save and adds up the gems that the configuration promises for them. The game must have
 * loaded its configuration and the player first. For a raid, an assault and an invasion, only the
 * first grade is won.
 */
#pragma once

#include <string>

#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibraryManager.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/OpenAssault.h"

namespace Qarn {

// Gives three stars to each node of the map that has a type. Nodes of type NONE are skipped, and
// get no progress.
inline void WinAllLevels(WorldProgress& world, const std::string& map) {
    for (const MapNodeData& node : WorldMapData::Get(map).MapNodes()) {
        if (node.type != MapNodeType::NONE) world.GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(3);
    }
}

// A player who has won everything, and has two duplicates of a card. Each kind of reward waits for the lobby: three
// milestones and the stars of a campaign, a raid, an assault, two milestones and the stars of an invasion, and the
// duplicates. Returns the number of gems in them.
inline int EarnAllRewards() {
    const GameConfigs::LibraryManager& configuration = *GameManager::Instance()->LibraryManager();
    PlayerSaveData& save = *GameManager::PlayerSave();
    int gems = 0;
    // Adds only gems to the sum; rewards of other types count as 0. The amounts come from the
    // configuration, so the result follows when that changes.
    const auto count = [&](const RewardItemList& rewards) {
        for (const RewardItem& reward : rewards) gems += reward.type == RewardItemType::GEMS ? reward.count : 0;
    };

    // The first entry is taken without a check, here and for the raid and the invasion, so each of
    // these lists must have one.
    const GameConfigs::LibCampaign& campaign = *configuration.CampaignsData().GetAllCampaigns().front();
    WinAllLevels(save.GetCampaignModeProgress().GetOrCreateCampaignProgress(campaign.campaignId).worldProgress,
                 campaign.file);
    for (const auto& milestone : campaign.milestones) count(milestone.rewardItemList);
    count(campaign.rewardPerfect);

    const GameConfigs::LibRaid& raid = configuration.RaidsData().Raids().front();
    const auto& [raidKey, raidGrade] = *raid.grades.begin();
    constexpr int raidGeneration = 4;  // it may be over
    // The progress and the world must use the same generation, or the stars would go to nodes of
    // another generation's map.
    WinAllLevels(
        save.GetRaidsProgress().InsertRaidProgress(raid.id, raidGeneration).InsertGradeProgress(raidKey).worldProgress,
        raid.GetWorldForGeneration(configuration.RaidsData(), raidGeneration, raidGrade.worldOffset).worldFilePath);
    count({raidGrade.reward});

    const GameConfigs::LibAssault& assault = OpenAssault();
    const auto& [assaultKey, assaultGrade] = *assault.grades.begin();
    // Unlike the raid's fixed number, this one depends on the server's time, and picks both the
    // day's progress and its map.
    const int assaultGeneration = assault.scheduler.GetCurrentGeneration(ServerTime());
    WinAllLevels(save.GetAssaultsProgress()
                     .InsertAssaultProgress(assault.id, 3)
                     .InsertDailyAssaultProgress(assaultGeneration)
                     .InsertGradeProgress(assaultKey)
                     .worldProgress,
                 assault.GetWorldForGeneration(assaultGeneration, assaultGrade.worldOffset).worldFilePath);
    count(assaultGrade.rewardPerfect);

    const GameConfigs::LibInvasion& invasion = configuration.InvasionsData().GetInvasions().front();
    const GameConfigs::LibInvasionGrade& invasionGrade = invasion.grades.front();
    WinAllLevels(save.GetInvasionsProgress()
                     .InsertInvasionProgress(invasion.id, 1)
                     .InsertGradeProgress(invasionGrade.id)
                     .worldProgress,
                 invasionGrade.worldFilePath);
    for (const auto& milestone : invasionGrade.milestones) count(milestone.rewardItemList);
    count(invasionGrade.rewardPerfect);

    // The first card is the player's own, and the other two are its duplicates. They add nothing
    // to the gems.
    for (int i = 0; i < 3; ++i) {
        RewardItem{RewardItemType::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_MORTAR, CardRarity::COMMON}}
            .AddToPlayerSave();
    }
    return gems;
}

}  // namespace Qarn
