/*
 * Starts the app on a player folder, changes the loaded save step by step and stores it at the
 * end. Without days of play, the cards are raised straight to a score that suits the level. With
 * them, campaign rewards are claimed and a DailyPlayer goes through the days instead. The save is
 * there only once the player is loaded, so the order of the steps matters.
 */
#include "balance/ReadyPlayer.h"

#include <span>

#include "balance/DailyPlayer.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "map/WorldMapData.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {

// Fuses while that is possible, and otherwise goes up a rank and starts again at the lowest level.
// The last step may overshoot the score, and a maxed card may stay below it.
static void Improve(Card& card, std::int32_t score) {
    while (card.Score() < score && !card.IsMaxed()) {
        if (card.IsFusePossible()) {
            card.SetLevel(card.Level() + 1);
        } else {
            card.SetLevel(Card::MINIMUM_LEVEL);
            card.SetRank(card.Rank() + 1);
        }
    }
}

// Wins the campaigns that the player has had time for: half of the last one that is open, and all before.
static void PlayCampaigns(std::int32_t level, bool takesRewards) {
    const auto campaigns = GameManager::Instance()->LibraryManager()->CampaignsData().GetAllCampaigns();
    CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
    // Stops at the first campaign that needs a higher level, so the list has to be in the order of
    // required levels.
    for (std::size_t i = 0; i < campaigns.size() && campaigns[i]->requiredAvatarLevel <= level; ++i) {
        const GameConfigs::LibCampaign& campaign = *campaigns[i];
        // The first campaign is never halved, even if no other is open yet.
        const bool isLast = i > 0 && (i + 1 == campaigns.size() || campaigns[i + 1]->requiredAvatarLevel > level);
        // Of five milestones in the last open campaign, the first two are won.
        const auto won = std::span(campaign.milestones).first(campaign.milestones.size() / (isLast ? 2 : 1));
        CampaignProgress& played = progress.GetOrCreateCampaignProgress(campaign.campaignId);
        played.seen = true;
        for (const MapNodeData& node : WorldMapData::Get(campaign.file).MapNodes()) {
            // Takes the tags to grow along the map, so a higher one lies beyond the last milestone
            // won.
            if (isLast && node.tag > won.back().mapNode) continue;
            MapNodeProgress& place = played.worldProgress.GetOrCreateMapNodeProgress(node.tag);
            place.SetStarsEarned(1);
            place.SetIsPassed(true);  // so that the camp has the last landmark
        }
        for (const auto& milestone : won) {
            if (takesRewards) {
                progress.ClaimMilestoneReward(campaign.campaignId, milestone);
            } else {
                played.worldProgress.AddCompletedMilestone(milestone.mapNode);
            }
        }
        progress.currentDifficulty = campaign.difficulty;
        progress.lastPlayedCampaignId = campaign.campaignId;
    }
}

void CreatePlayer(const std::string& folder, std::int32_t level, std::int32_t days) {
    // At level 10, the goal for each card is 100 + 8 * 10 = 180.
    constexpr std::int32_t FirstScore = 100, ScoreForALevel = 8;  // of each card
    constexpr std::int32_t Energy = 200, Charges = 20;
    Engine::App app({.playerFolder = folder});
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    GameManager& game = *GameManager::Instance();
    Engine::Await(app, game.LoadPlayer());

    PlayerSaveData& save = *GameManager::PlayerSave();
    save.SetAvatarLevel(level);
    save.AddCurrency(CurrencyType::Energy, Energy, "Test");
    save.AddMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, Charges);
    if (days == 0) {
        for (auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) {
            Improve(lump.GetCard(), FirstScore + ScoreForALevel * level);
        }
    }
    for (const auto section : Engine::Enum::Values<TutorialSectionId>()) {
        save.GetTutorialSaveData().AddCompletedTutorialSection(section);
    }
    PlayCampaigns(level, days > 0);
    DailyPlayer player(level);
    for (std::int32_t day = 0; day < days; ++day) player.PlayDay(day);
    // Has to be awaited, because the app ends with this function.
    Engine::Await(app, game.AccountManager()->StoreAllChanges());
}

}  // namespace Qarn
